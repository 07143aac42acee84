import type { AudioInput } from "./dictation.ts"

/** These stand for one of the others, which has its own name. */
const systemChoices = new Set(["default", "communications"])

/** What people can choose between. A device is without a name until the app may listen. */
export const listMicrophones = (inputs: readonly AudioInput[]): readonly AudioInput[] =>
  inputs.filter(
    ({ kind, deviceId, label }) => kind === "audioinput" && label && !systemChoices.has(deviceId)
  )
