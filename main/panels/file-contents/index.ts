export { openRegularFile, readAtMost, type Content } from "./openRegularFile.ts"
export { replaceText, type EditedText } from "./replaceText.ts"
