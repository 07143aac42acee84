/** A range of a text that a step replaced: start, end and the length of what came in its place. */
export type SourceEdit = readonly [start: number, end: number, length: number]

/** The edits of each step that changed the text, in offsets of the text as that step received it. */
export type PositionMap = (readonly SourceEdit[])[]
