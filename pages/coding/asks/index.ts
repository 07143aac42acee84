export { PendingRequest } from "./PendingRequest.tsx"
export { loadLocalAsksInbox } from "./inbox/loadLocalAsksInbox.ts"
