export { getLocalStorage } from "./getLocalStorage.ts"
export { subscribeToStoredItem } from "./subscribeToStoredItem.ts"
