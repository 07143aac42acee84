export { openRegularFile, readAtMost, readStart, type Content } from "./openRegularFile.ts"
export { isUnfinished } from "./replaceFile.ts"
export { replaceText, type EditedText } from "./replaceText.ts"
