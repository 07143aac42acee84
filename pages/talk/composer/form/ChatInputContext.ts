import { createContext, useContext, useSyncExternalStore } from "react"
import { CHAT_INPUT_SETTINGS, type ChatInputSettings } from "../settings/ChatInputSettings.ts"
import type { ChatComposer } from "./ChatComposer.ts"

export const ChatInputContext = createContext<ChatComposer | null>(null)

/** The composer around a component. */
export function useChatComposer(): ChatComposer {
  const composer = useContext(ChatInputContext)
  if (!composer) throw new Error("There is no composer around this component")
  return composer
}

export interface ChatInputSurroundings {
  readonly settings: ChatInputSettings
  /** A message leads to the sign-in. */
  readonly isSignedOut: boolean
}

export const ChatInputSurroundingsContext = createContext<ChatInputSurroundings>({
  settings: CHAT_INPUT_SETTINGS,
  isSignedOut: false
})

/** What the composer around a component may do. */
export const useChatInputSurroundings = (): ChatInputSurroundings =>
  useContext(ChatInputSurroundingsContext)

/** Somebody speaks, and the words come into the message. */
export const useIsListening = ({ subscribe, isListening }: ChatComposer): boolean =>
  useSyncExternalStore(subscribe, isListening)

export function useHasMessage(): boolean {
  const composer = useChatComposer()
  return useSyncExternalStore(composer.subscribe, composer.hasMessage)
}
