/*
 * Puts off loading the voice control with a dynamic import; the static import beside it brings
 * only a type.
 */
import { createLateComponent } from "../../../base/design-system/index.ts"
import type { VoiceInputProps } from "./VoiceInput.tsx"

export const LateVoiceInput = createLateComponent<VoiceInputProps>(
  async () => (await import("./VoiceInput.tsx")).VoiceInput
)
