export { LoopNextRun } from "./LoopNextRun.tsx"
export {
  useSessionLoopControls,
  SessionLoopsProvider,
  LoopCancellations
} from "./SessionLoopsProvider.tsx"
export { keptLoop, type KeptLoop } from "./keptLoop.ts"
export { readSchedule } from "./loopForm.ts"
