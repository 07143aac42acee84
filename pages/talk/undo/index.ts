export { AnswerUndos } from "./AnswerUndos.tsx"
export { ChatUndos, type ChatUndosProps } from "./ChatUndos.tsx"
export { useAskBeforeRewind } from "./rewind/AskBeforeRewind.tsx"
