export { keepForAccount, type KeptForAccount } from "./accountChange.ts"
export { rebuildForAccount, type RebuildOptions } from "./rebuildForAccount.ts"
export { useIsRebuilding, whileRebuilding } from "./rebuilding.ts"
export { isAtHistoryStart, restartHistory } from "./restartHistory.ts"
