import type { ChatInputHandle } from "./ChatInputHandle.ts"

/** What stands in the composer, to the last key. */
export const readTypedText = (composer: ChatInputHandle | null): string =>
  (composer?.getValues().message ?? [])
    .map(({ type, content }) => (type === "text" ? content : content.selectedLabel))
    .join("")
    .trim()
