export { LoopNextRun } from "./LoopNextRun.tsx"
export {
  useSessionLoopControls,
  SessionLoopsProvider,
  LoopCancellations
} from "./SessionLoopsProvider.tsx"
export { keptLoops, type KeptLoop } from "./keptLoops.ts"
export { readSchedule } from "./loopForm.ts"
