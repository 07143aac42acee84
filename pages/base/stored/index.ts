export { endOf, openDatabase, resultOf } from "./database.ts"
export { getLocalStorage } from "./getLocalStorage.ts"
export { subscribeToStoredItem } from "./subscribeToStoredItem.ts"
