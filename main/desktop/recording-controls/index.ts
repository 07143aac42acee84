export { readPromptSwitches, type PromptSwitches } from "./promptSwitches.ts"
export { RecordingControls, type OfferedControls } from "./RecordingControls.ts"
