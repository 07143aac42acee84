import { createContext, useContext, type ReactNode } from "react"

const HtmlSandboxContext = createContext<string | null>(null)

export interface HtmlSandboxProviderProps {
  /** Of the page that holds strangers' pages, at an origin of its own. */
  readonly baseUrl: string
  readonly children: ReactNode
}

export const HtmlSandboxProvider = ({ baseUrl, children }: HtmlSandboxProviderProps) => (
  <HtmlSandboxContext value={baseUrl}>{children}</HtmlSandboxContext>
)

export function useHtmlSandbox(): string {
  const baseUrl = useContext(HtmlSandboxContext)
  if (baseUrl === null) throw new Error("A posted page needs an HtmlSandboxProvider around it")
  return baseUrl
}
