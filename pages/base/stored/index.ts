export { createStoredJson } from "./createStoredJson.ts"
export { endOf, openDatabase, resultOf } from "./database.ts"
export { getLocalStorage } from "./getLocalStorage.ts"
export { subscribeToStoredItem } from "./subscribeToStoredItem.ts"
