export interface DiskReading {
  readonly freeBytes: number
  readonly totalBytes: number
  readonly isLow: boolean
}

export interface LowDiskAlert {
  /**
   * "armed": the next low reading raises it. "dismissed": its user has read it, and it stays away until
   * the disk has recovered.
   */
  readonly state: "armed" | "showing" | "dismissed"
  readonly freeBytes: number
  readonly totalBytes: number
}

export interface LowDiskStep {
  readonly alert: LowDiskAlert
  /** What the user has to be told now. */
  readonly transition: "shown" | "cleared" | null
}

/** One alert for each time that the disk runs low, however often it is read. */
export function checkDisk(
  { state }: LowDiskAlert,
  { freeBytes, totalBytes, isLow }: DiskReading
): LowDiskStep {
  const disk = { freeBytes, totalBytes }
  const isArmed = state === "armed"
  if (isLow) {
    return isArmed
      ? { alert: { state: "showing", ...disk }, transition: "shown" }
      : { alert: { state, ...disk }, transition: null }
  }
  return { alert: { state: "armed", ...disk }, transition: isArmed ? null : "cleared" }
}
