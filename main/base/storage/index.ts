export { Sqlite } from "./Sqlite.ts"
export { SqliteFailed, type SqliteDatabase, type SqliteRow } from "./SqliteDatabase.ts"
export { writeFileAtomically } from "./writeFileAtomically.ts"
