import type { ListenerEvent } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { ShortcutEvent } from "../global/ShortcutRegistrar.ts"
import { getKeyLabelForKeyName, isLayoutDependentKey } from "./layoutKeys.ts"
import { LISTENER_TO_KEY, LISTENER_TO_MODIFIER, MOUSE_EVENT_NAMES } from "./listenerKeys.ts"
import { isModifierSatisfied, matchesShortcut, type InternalShortcut } from "./matchesShortcut.ts"
import type { NativeLayout } from "./nativeLayout.ts"

const logger = getLogger("shortcuts")

export interface ShortcutMatcherOptions {
  /** Asked for each key, since the user may change it. */
  readonly layout: () => NativeLayout
  /** "Released" and "Interrupted" come only for modifiers that are held alone. */
  readonly publish: (event: ShortcutEvent) => void
}

/** Tells from the keys of the whole system which command's shortcut is pressed. */
export function makeShortcutMatcher({ layout, publish }: ShortcutMatcherOptions) {
  const registered = new Map<string, readonly InternalShortcut[]>()
  /** Commands whose shortcut is modifiers alone and is held now. */
  const heldModifierOnly = new Map<string, InternalShortcut>()
  const pressedKeys = new Set<string>()
  const warnedOf = new Set<string>()
  let isRecording = false

  const warnOnce = (keyName: string, message: string): void => {
    if (!warnedOf.has(keyName)) logger.warn(message)
    warnedOf.add(keyName)
  }

  const toInternalKey = (keyName: string): string | undefined => {
    const fixed = LISTENER_TO_KEY.get(keyName)
    if (fixed !== undefined || !isLayoutDependentKey(keyName)) return fixed
    const label = getKeyLabelForKeyName(keyName, layout())
    if (label !== undefined) return label
    if (keyName.length === 1) {
      warnOnce(
        keyName,
        `Keyboard layout lookup failed for "${keyName}", falling back to QWERTY label`
      )
      return keyName.toUpperCase()
    }
    warnOnce(
      keyName,
      `Could not get layout-aware label for key "${keyName}". Keyboard layout may not be properly detected.`
    )
    return undefined
  }

  const interruptHeldModifierOnlyShortcuts = (keyModifier?: string): void => {
    for (const id of heldModifierOnly.keys()) {
      const isOwnModifier =
        keyModifier !== undefined &&
        registered
          .get(id)
          ?.some(
            ({ key, modifiers }) =>
              key === "" && modifiers.some((own) => isModifierSatisfied(own, [keyModifier]))
          )
      if (isOwnModifier) continue
      heldModifierOnly.delete(id)
      publish({ _tag: "Interrupted", id })
    }
  }

  /** Whether the keys that are down now are a command's shortcut. */
  const handleKeyDown = (keyName: string): boolean => {
    const isRepeat = pressedKeys.has(keyName)
    pressedKeys.add(keyName)
    if (isRecording || isRepeat) return false
    const keyModifier = toInternalModifier(keyName)
    interruptHeldModifierOnlyShortcuts(keyModifier)
    const pressedModifiers = [...pressedKeys].flatMap((name) => toInternalModifier(name) ?? [])
    const hasOtherKey = [...pressedKeys].some((name) => toInternalModifier(name) === undefined)
    const pressedKey = keyModifier === undefined ? toInternalKey(keyName) : ""
    // A modifier that joins a key in use starts nothing.
    if (pressedKey === undefined || (pressedKey === "" && hasOtherKey)) return false
    let isShortcut = false
    for (const [id, shortcuts] of registered) {
      const match = shortcuts.find((shortcut) =>
        matchesShortcut(shortcut, pressedModifiers, pressedKey)
      )
      if (!match || heldModifierOnly.has(id)) continue
      if (match.key === "") heldModifierOnly.set(id, match)
      isShortcut = true
      publish({ _tag: "Pressed", id })
    }
    return isShortcut
  }

  const handleKeyUp = (keyName: string): void => {
    const modifier = toInternalModifier(keyName)
    if (modifier !== undefined && !isRecording) {
      for (const [id, shortcuts] of registered) {
        const held = heldModifierOnly.get(id)
        const isReleased = (held ? [held] : shortcuts).some(
          ({ key, modifiers }) =>
            key === "" && modifiers.some((own) => isModifierSatisfied(own, [modifier]))
        )
        if (!isReleased) continue
        heldModifierOnly.delete(id)
        publish({ _tag: "Released", id })
      }
    }
    pressedKeys.delete(keyName)
  }

  return {
    toInternalKey,
    toInternalModifier,
    interruptHeldModifierOnlyShortcuts,
    handleKeyDown,
    handleKeyUp,

    /** Gives the answer of `handleKeyDown` for a key that goes down. */
    handleKeyEvent({ name, state }: ListenerEvent): boolean {
      if (name === undefined || name === "UNKNOWN") {
        if (state === "DOWN" && !isRecording) interruptHeldModifierOnlyShortcuts()
        return false
      }
      if (MOUSE_EVENT_NAMES.has(name)) return false
      if (state === "DOWN") return handleKeyDown(name)
      handleKeyUp(name)
      return false
    },

    /** Takes the place of the command's earlier shortcuts; none takes it off. */
    setShortcuts(id: string, shortcuts: readonly InternalShortcut[]): void {
      if (shortcuts.length > 0) registered.set(id, shortcuts)
      else registered.delete(id)
      heldModifierOnly.delete(id)
    },

    /** While the user records keys for a shortcut, they start nothing. */
    setRecording(isOn: boolean): void {
      isRecording = isOn
    }
  }
}

/** What a modifier key is called in accelerators. */
function toInternalModifier(keyName: string): string | undefined {
  return LISTENER_TO_MODIFIER.get(keyName)
}

export type ShortcutMatcher = ReturnType<typeof makeShortcutMatcher>
