import type { AppServerTurn } from "#shared/desktop/agent-runtime/sessions.ts"

const TURN_ENDING_KEYS = ["error", "hookStop"] as const

/** What has ended a turn early. Nothing for one that came to its end. */
export function turnEnding(turn: AppServerTurn): Partial<AppServerTurn> | undefined {
  const ending = Object.fromEntries(
    TURN_ENDING_KEYS.filter((key) => turn[key] != null).map((key) => [key, turn[key]])
  )
  if (Object.keys(ending).length === 0) return undefined
  return "error" in ending ? { ...ending, status: turn.status } : ending
}
