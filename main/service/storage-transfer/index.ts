export { setupStorageTransferIPC } from "./setupStorageTransferIPC.ts"
