export { createCellReader } from "./createCellReader.ts"
export { readColumn } from "./readColumn.ts"
export { readNumber } from "./readNumber.ts"
