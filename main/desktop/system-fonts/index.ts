export { answerSystemFont } from "./answerSystemFont.ts"
