import type { BotStateView } from "#shared/records/bots/BotState.ts"
import type { BotRefusal, TroubleReason } from "./botErrors.ts"

/** How fresh the shown state is. */
export type BotConnection =
  | { readonly kind: "live" | "reconnecting" }
  | {
      readonly kind: "lost"
      /** Follows again as soon as the service lets itself be asked. */
      readonly retry: () => void
      readonly isRetrying: boolean
      readonly reason: TroubleReason
    }

/** One bot, as those who follow it see it. */
export type BotView =
  | { readonly kind: "starting" | "not_started" }
  | {
      readonly kind: "stopped" | "start_failed"
      readonly start: () => void
      readonly isStarting: boolean
    }
  | {
      readonly kind: "ready"
      readonly state: BotStateView
      readonly connection: BotConnection
      /** As it was seen before: the service has yet to tell. */
      readonly isRecalled?: true
    }
  | {
      readonly kind: "ended"
      readonly name: string | null
      /** Clears its threads and routines, so only its user does it. */
      readonly startAgain: () => void
      readonly isStarting: boolean
    }
  | { readonly kind: "unavailable"; readonly retry: () => void; readonly isRetrying: boolean }
  | { readonly kind: "refused"; readonly refusal: BotRefusal }
