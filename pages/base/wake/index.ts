export { browserWakeSignal } from "./browserWakeSignal.ts"
export { useNowRefreshedAt } from "./useNowRefreshedAt.ts"
export { watchForWake } from "./watchForWake.ts"
export { waitForChatStreamResume, startChatStreamResumeConnectTimeout } from "./resumeWaits.ts"
