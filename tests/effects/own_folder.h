// A studio whose effect archive holds just one folder, "TEST", which the test writes.
#pragma once

#include "sample/effects/folder.h"
#include "sample/formats/lgp.h"
#include "tests/effects/gallery/studio.h"

struct OwnFolder {
    explicit OwnFolder(const std::function<void(sample::EffectFolder&)>& recipe) {
        sample::EffectFolder folder("TEST");
        recipe(folder);
        write_file(game / "data/battle/magic.lgp", sample::encode_lgp(folder.members()));
        for (const auto& file : std::filesystem::directory_iterator(build_path("sample-game/data/battle")))
            if (file.path().filename() != "magic.lgp")
                std::filesystem::create_symlink(file.path(), game.path() / "data/battle" / file.path().filename());
    }

    // With nobody in the middle of the view.
    BattlefieldSetup setup(DriverType driver = DriverType::Direct3D) const {
        BattlefieldSetup setup = studio_setup();
        setup.driver = driver;
        setup.view = {{5200, -2200, 0}, {0, 0, 0}};
        setup.game = game.path();
        return setup;
    }

    TempFolder game;
};
