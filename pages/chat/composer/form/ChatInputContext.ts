/*
 * Passes a composer down through React context, throws where no provider stands above the
 * component, and renders a component again when the composer's hasMessage snapshot changes.
 */
import { createContext, useContext, useSyncExternalStore } from "react"
import type { ChatComposer } from "./ChatComposer.ts"

export const ChatInputContext = createContext<ChatComposer | null>(null)

/** The composer around a component. */
export function useChatComposer(): ChatComposer {
  const composer = useContext(ChatInputContext)
  if (!composer) throw new Error("There is no composer around this component")
  return composer
}

export function useHasMessage(): boolean {
  const composer = useChatComposer()
  return useSyncExternalStore(composer.subscribe, composer.hasMessage)
}
