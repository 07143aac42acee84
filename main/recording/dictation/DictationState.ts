/*
 * Turns what is known about a person's sign-in, permission and preferences into the snapshot that
 * other code displays. The functions are pure: each reads its argument and builds a value. The
 * conditions build on each other: an offer needs a sign-in and permission, being enabled also
 * needs the person's own switch, and the standing button needs the first page as well.
 */
import {
  type AudioInput,
  type DictationSnapshot,
  type DictationSurface,
  isIdle,
  type RecentDictation
} from "#shared/desktop/dictation/index.ts"
import type { DictationPreferences } from "./preferences.ts"

export interface DictationState {
  readonly surface: DictationSurface
  /** The press of the shortcut that is under way. */
  readonly pressed: { readonly sessionId: string; readonly atMs: number } | null
  /** The app's first page is there. */
  readonly isLaunched: boolean
  readonly isSignedIn: boolean
  /** The organization lets people dictate, and this computer can. */
  readonly isAllowed: boolean
  readonly preferences: DictationPreferences
  readonly shortcut: string
  readonly audioInputs: readonly AudioInput[]
  readonly isSettingsPickerHeld: boolean
  readonly canUseBuiltInMicrophone: boolean
  readonly recent: readonly RecentDictation[]
}

/**
 * Whatever the stored preferences say, dictation is not offered at first, as both the sign-in and
 * the permission start out false.
 */
export const firstState = (preferences: DictationPreferences): DictationState => ({
  surface: { _tag: "Idle" },
  pressed: null,
  isLaunched: false,
  isSignedIn: false,
  isAllowed: false,
  preferences,
  shortcut: "",
  audioInputs: [],
  isSettingsPickerHeld: false,
  canUseBuiltInMicrophone: true,
  recent: []
})

export const isOffered = ({ isSignedIn, isAllowed }: DictationState): boolean =>
  isSignedIn && isAllowed

export const isEnabled = (state: DictationState): boolean =>
  isOffered(state) && state.preferences.isOn

export function toSnapshot(state: DictationState): DictationSnapshot {
  const { surface, pressed, preferences, isSettingsPickerHeld } = state
  const { alwaysShowButton, microphoneId } = preferences
  // These conditions govern just the standing button. A surface that isn't idle, or a held
  // settings picker, makes the overlay visible even while dictation is switched off.
  const hasButton = alwaysShowButton && state.isLaunched && isEnabled(state)
  return {
    surface,
    isVisible: !isIdle(surface) || isSettingsPickerHeld || hasButton,
    pressedSessionId: pressed?.sessionId ?? null,
    alwaysShowButton,
    shortcut: state.shortcut,
    microphoneId,
    audioInputs: state.audioInputs,
    isSettingsPickerShown: isSettingsPickerHeld,
    canUseBuiltInMicrophone: state.canUseBuiltInMicrophone,
    recent: state.recent
  }
}
