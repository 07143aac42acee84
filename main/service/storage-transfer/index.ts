export { createTransferUploader } from "./createTransferUploader.ts"
export { putToStorage } from "./putToStorage.ts"
export { readFromStorage } from "./readFromStorage.ts"
export { setupStorageTransferIPC } from "./setupStorageTransferIPC.ts"
