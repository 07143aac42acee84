/*
 * Hands settings for code blocks down to the components below a provider through a React context.
 * Settings left out get defaults, also where no provider stands above.
 */
import { createContext, useContext, useMemo, type ReactNode } from "react"
import { DEFAULT_CODE_BLOCK_LANGUAGE_LABELS } from "./codeBlockLanguageLabels.ts"

export interface CodeBlockRuntime {
  /** Code that is still being written is not drawn as a picture. */
  readonly isGenerating: boolean
  readonly isPreviewEnabled: boolean
  readonly labels: Readonly<Record<string, string>>
}

/**
 * Equals what a provider without settings gives, so both defaults must change together.
 */
const CodeBlockRuntimeContext = createContext<CodeBlockRuntime>({
  isGenerating: false,
  isPreviewEnabled: true,
  labels: DEFAULT_CODE_BLOCK_LANGUAGE_LABELS
})

export const useCodeBlockRuntime = (): CodeBlockRuntime => useContext(CodeBlockRuntimeContext)

export type FileMarkdownCodeBlockRuntimeProviderProps = {
  readonly [Name in keyof CodeBlockRuntime]?: CodeBlockRuntime[Name] | undefined
} & { readonly children: ReactNode }

export function FileMarkdownCodeBlockRuntimeProvider({
  children,
  isGenerating = false,
  isPreviewEnabled = true,
  labels
}: FileMarkdownCodeBlockRuntimeProviderProps) {
  // Keeps the same object between renders, so that readers of the context render again only when a
  // setting changes. A `labels` object made anew each time defeats this. Given labels win over the
  // defaults key by key.
  const runtime = useMemo(
    () => ({
      isGenerating,
      isPreviewEnabled,
      labels: { ...DEFAULT_CODE_BLOCK_LANGUAGE_LABELS, ...labels }
    }),
    [isGenerating, isPreviewEnabled, labels]
  )
  return <CodeBlockRuntimeContext value={runtime}>{children}</CodeBlockRuntimeContext>
}
