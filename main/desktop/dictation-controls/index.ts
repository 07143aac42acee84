export { DictationControls, type OfferedDictation } from "./DictationControls.ts"
export { dictationHistoryRpcs } from "./rpc.ts"
export { dictationSettingsRpcs } from "./settingsRpcs.ts"
