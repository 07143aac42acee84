import { Layer } from "effect"
import { ShortcutEdits } from "./edits/ShortcutEdits.ts"
import { followShowApp } from "./global/followShowApp.ts"
import { GlobalShortcuts } from "./global/GlobalShortcuts.ts"
import { makeShortcutGate, type ShortcutFeatures } from "./global/makeShortcutGate.ts"
import { pushResolvedShortcuts } from "./global/pushResolvedShortcuts.ts"
import { ShortcutListener } from "./global/ShortcutListener.ts"
import { DesktopKeymap } from "./keymap/DesktopKeymap.ts"

/** The keys of all commands, inside the app and everywhere, and how the user changes them. */
export const shortcutServices = (features: ShortcutFeatures) =>
  Layer.mergeAll(followShowApp, pushResolvedShortcuts, ShortcutEdits.layer).pipe(
    Layer.provideMerge(GlobalShortcuts.layer(makeShortcutGate(features))),
    Layer.provideMerge(Layer.merge(DesktopKeymap.layer, ShortcutListener.layer))
  )
