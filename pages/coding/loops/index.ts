export { LoopNextRun } from "./LoopNextRun.tsx"
export { useSessionLoopControls, SessionLoopsProvider } from "./SessionLoopsProvider.tsx"
export { keptLoops, type KeptLoop } from "./keptLoops.ts"
export { readSchedule } from "./loopForm.ts"
