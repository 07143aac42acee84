/*
 * Turns settings and the state of the merge of chats into work into an answer for each surface.
 * The flags know only yes and no; the status starts from them and corrects chat and work while the
 * merge is unknown.
 */
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"

/** What decides which surfaces somebody may use. */
export interface SurfaceInputs {
  readonly chatTabEnabled: boolean
  readonly codeTabEnabled: boolean
  readonly workTabEnabled: boolean
  readonly workAccessEnabled: boolean
  readonly botsEnabled: boolean
  /** Whether the user's chats have been merged into work. Null until that is known. */
  readonly chatWorkUnificationMigrated: boolean | null
}

export interface SurfaceFlags {
  readonly canUseChat: boolean
  readonly canUseCode: boolean
  readonly canUseWork: boolean
  readonly canUseBots: boolean
}

type Status = "available" | "unavailable" | "unknown"
export type SurfaceStatus = Readonly<Record<ProductSurface, Status>>

/**
 * An unknown merge counts as none: chat stays open and work needs its tab. After the merge chat
 * closes, and access alone opens work.
 */
export function getUnifiedProductSurfaceFlags(inputs: SurfaceInputs): SurfaceFlags {
  const { chatWorkUnificationMigrated: isMigrated } = inputs
  return {
    canUseChat: inputs.chatTabEnabled && !isMigrated,
    canUseCode: inputs.codeTabEnabled,
    canUseWork: inputs.workAccessEnabled && (inputs.workTabEnabled || isMigrated === true),
    canUseBots: inputs.botsEnabled
  }
}

/** The same, telling apart what is closed from what may still open. */
export function getProductSurfaceStatus(inputs: SurfaceInputs): SurfaceStatus {
  const { canUseChat, canUseCode, canUseWork, canUseBots } = getUnifiedProductSurfaceFlags(inputs)
  const status = {
    chat: toStatus(canUseChat),
    work: toStatus(canUseWork),
    code: toStatus(canUseCode),
    bots: toStatus(canUseBots)
  }
  if (inputs.chatWorkUnificationMigrated !== null) return status
  if (!inputs.workAccessEnabled) return { ...status, chat: "unavailable", work: "unavailable" }
  // With access to work, a merge can only close chat and only open work. So an enabled chat tab is
  // still in doubt, while an enabled work tab is not.
  return {
    ...status,
    chat: inputs.chatTabEnabled ? "unknown" : "unavailable",
    work: inputs.workTabEnabled ? "available" : "unknown"
  }
}

const toStatus = (canUse: boolean): Status => (canUse ? "available" : "unavailable")
