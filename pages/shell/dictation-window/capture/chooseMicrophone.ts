import type { AudioInput } from "#shared/desktop/dictation/index.ts"

const SYSTEM_DEFAULT = "default"

/** The one to listen to, or null for the system's own choice. */
export function chooseMicrophone(
  devices: readonly AudioInput[],
  microphoneId: string | null,
  canUseBuiltInMicrophone: boolean
): string | null {
  const candidates = devices.filter(
    ({ kind, isBuiltIn }) => kind === "audioinput" && (canUseBuiltInMicrophone || !isBuiltIn)
  )
  const chosen =
    candidates.find(({ deviceId }) => deviceId === microphoneId) ??
    candidates.find(({ isBuiltIn }) => isBuiltIn)
  return chosen?.deviceId ?? null
}

/**
 * Whether it costs nothing to open this one before it is certain that somebody dictates. A headset would change to the
 * sound of a telephone.
 */
export function canOpenAtPress(devices: readonly AudioInput[], deviceId: string | null): boolean {
  const inputs = devices.filter(({ kind }) => kind === "audioinput")
  const device = inputs.find((input) => input.deviceId === deviceId)
  const systemDefault = inputs.find((input) => input.deviceId === SYSTEM_DEFAULT)
  return (
    device !== undefined &&
    device.isBuiltIn &&
    device.groupId !== "" &&
    device.groupId === systemDefault?.groupId
  )
}
