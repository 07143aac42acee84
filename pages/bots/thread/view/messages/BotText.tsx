import { SivoQuorvelMarkdown } from "../../../../parts/markdown/index.ts"
import { botMarkdownComponents } from "./botMarkdown.tsx"

interface BotTextProps {
  /** Markdown. */
  readonly text: string
  readonly isDone?: boolean
  readonly className?: string
}

/** What bots have written for themselves and for each other. */
export const BotText = ({ text, isDone = true, className }: BotTextProps) => (
  <SivoQuorvelMarkdown
    codeSize="sm"
    isDone={isDone}
    components={botMarkdownComponents}
    className={className}
  >
    {text}
  </SivoQuorvelMarkdown>
)
