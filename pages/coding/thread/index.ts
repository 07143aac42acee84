export { getTurnFailureNotice } from "./failures/turnFailure.ts"
export { SessionThread } from "./SessionThread.tsx"
