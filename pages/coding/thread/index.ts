export { getTurnFailureNotice } from "./failures/turnFailure.ts"
export { SessionThread } from "./SessionThread.tsx"
export type { RailTurn } from "./turn-rail/railTurns.ts"
export { TurnRail } from "./turn-rail/TurnRail.tsx"
