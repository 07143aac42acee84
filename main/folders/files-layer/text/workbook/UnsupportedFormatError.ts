import { ToolRefusalError } from "../../calls/toolErrors.ts"

/** The file is sound, and of a kind or size that no tool here can open. */
export class UnsupportedFormatError extends ToolRefusalError {}
