#pragma once
// What nearly every file of client and server reads, and what seldom changes.
#include "engine/Precompiled.h"

#include "client/config/ConfigManager.h"
#include "client/messages/Message.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/script/Script.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"
