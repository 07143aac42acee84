/*
 * Hands the function that draws custom emojis down through a React context. Readers without a
 * provider above them get an empty object, and so no function.
 */
import { createContext, useContext, useMemo, type ReactNode } from "react"

export interface CustomEmojiRuntime {
  /** Draws the emoji of a short code. Without it the short code stands there. */
  readonly renderEmoji?: ((shortcode: string) => ReactNode) | undefined
}

const CustomEmojiRuntimeContext = createContext<CustomEmojiRuntime>({})

export const useCustomEmojiRuntime = (): CustomEmojiRuntime => useContext(CustomEmojiRuntimeContext)

export interface FileMarkdownCustomEmojiRuntimeProviderProps extends CustomEmojiRuntime {
  readonly children: ReactNode
}

export function FileMarkdownCustomEmojiRuntimeProvider({
  children,
  renderEmoji
}: FileMarkdownCustomEmojiRuntimeProviderProps) {
  // Stays the same object while renderEmoji does, or each render here would redraw all readers.
  const runtime = useMemo(() => ({ renderEmoji }), [renderEmoji])
  return <CustomEmojiRuntimeContext value={runtime}>{children}</CustomEmojiRuntimeContext>
}
