/** What the settings promise, for whoever compares it with the disk. */
export { estimateArchive, estimateDeleteSelection } from "../estimates.ts"
