// Loaded late: of a whole engine, only this comes along.
export { readImageSize } from "#engines/metafile/index.ts"
