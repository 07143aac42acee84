export { Sqlite } from "./Sqlite.ts"
export { SqliteFailed, type SqliteDatabase, type SqliteRow } from "./SqliteDatabase.ts"
export {
  removeUnfinished,
  syncNames,
  writeWholeFile,
  writeWholeFileSync
} from "./writeWholeFile.ts"
