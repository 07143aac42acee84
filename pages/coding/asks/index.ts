export { LocalAskCard } from "./inbox/LocalAskCard.tsx"
export { SettledAskRecord } from "./inbox/SettledAskRecord.tsx"
export { PendingRequest } from "./PendingRequest.tsx"
