/*
 * Renders the markdown that comes with a question in a box of limited height, with links drawn by
 * MessageLink and pictures reduced to their alternative text.
 */
import { cn } from "../../../base/design-system/index.ts"
import { SivoQuorvelMarkdown, type MarkdownComponents } from "../../../parts/markdown/index.ts"
import { MessageLink } from "../../message-parts/index.ts"

const components: MarkdownComponents = {
  a: ({ href, children }) => <MessageLink href={href}>{children}</MessageLink>,
  // A picture would tell its server that the question was read.
  img: ({ alt }) => <span>{alt}</span>
}

export interface QuestionContextMarkdownProps {
  readonly content: string
  readonly className?: string
}

/** What explains a question. */
export function QuestionContextMarkdown({ content, className }: QuestionContextMarkdownProps) {
  // The smaller height wins: a window 500px high gives 120px, one of 1000px stops at 200px instead
  // of 240px. Longer text scrolls.
  return (
    <div
      data-testid="ask-user-question-context"
      className={cn(
        "max-h-[min(24vh,200px)] overflow-y-auto wrap-anywhere whitespace-normal text-muted select-text",
        className
      )}
    >
      <SivoQuorvelMarkdown codeSize="sm" components={components}>
        {content}
      </SivoQuorvelMarkdown>
    </div>
  )
}
