export {
  createTransferUploader,
  type Transfer,
  type TransferOutcome
} from "./createTransferUploader.ts"
export { putToStorage, type StoragePut } from "./putToStorage.ts"
export { readFromStorage, type StorageRead } from "./readFromStorage.ts"
export { setupStorageTransferIPC } from "./setupStorageTransferIPC.ts"
