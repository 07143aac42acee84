export { isObject, parseToolCallArguments } from "./parseToolCallArguments.ts"
export { parseToolCallError } from "./parseToolCallError.ts"
