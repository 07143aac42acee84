export { AnswerUndos } from "./AnswerUndos.tsx"
export { ChatUndos } from "./ChatUndos.tsx"
export { useAskBeforeRewind } from "./rewind/AskBeforeRewind.tsx"
