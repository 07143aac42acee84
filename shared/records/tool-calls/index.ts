export { isObject, parseJson, parseToolCallArguments } from "./parseToolCallArguments.ts"
export { parseToolCallError } from "./parseToolCallError.ts"
export type { ParsedToolCallError } from "./parseToolCallError.ts"
