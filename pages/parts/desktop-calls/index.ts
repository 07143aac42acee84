export { DesktopQuestion } from "./DesktopQuestion.tsx"
export { questionKeyOf, readDesktopCall, type DesktopCall } from "./readDesktopCall.ts"
