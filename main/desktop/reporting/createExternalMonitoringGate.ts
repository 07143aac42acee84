export type MonitoringPolicy = "pending" | "enabled" | "disabled"

/** Says whether what happens here may be kept for its makers, and whether it may be sent. */
export interface ExternalMonitoringGate {
  readonly policy: () => MonitoringPolicy
  readonly resolve: (enabled: boolean) => void
  /** Nobody has decided for the account of now. */
  readonly reset: () => void
  readonly canSend: () => boolean
  readonly canStore: () => boolean
}

/** A no is final for as long as the app runs. */
export function createExternalMonitoringGate(): ExternalMonitoringGate {
  let policy: MonitoringPolicy = "pending"
  const become = (next: MonitoringPolicy): void => {
    if (policy !== "disabled") policy = next
  }
  return {
    policy: () => policy,
    resolve: (enabled) => become(enabled ? "enabled" : "disabled"),
    reset: () => become("pending"),
    canSend: () => policy === "enabled",
    canStore: () => policy !== "disabled"
  }
}
