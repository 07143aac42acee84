export { expireBeyondLimit, makeRoomForRecords, reserveRoom } from "./keptRoom.ts"
export { recoverCutApplies } from "./recoverCutApplies.ts"
export { rollBackApply } from "./rollBackApply.ts"
export { type UndoOutcome, undoToolCall } from "./undoToolCall.ts"
