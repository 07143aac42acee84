export type { TranslateChat } from "./TranslateChat.ts"
export { useComposerFiles } from "./intake/useComposerFiles.ts"
export { useFileDrops } from "./intake/useFileDrops.ts"
