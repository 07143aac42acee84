/*
 * Renders the markdown of an assistant's remarks and of its reasoning, both with small code and
 * with the shared link components, so that their links are drawn by the host page. The two differ
 * in text colour, and only reasoning tells the renderer whether its text is complete.
 */
import { SivoQuorvelMarkdown } from "../../parts/markdown/index.ts"
import { useHarnessMarkdownLinks } from "./StepHost.tsx"

interface HarnessMarkdownProps {
  readonly content: string
}

/** What an assistant remarks between its steps. */
export function HarnessCommentaryMarkdown({ content }: HarnessMarkdownProps) {
  const components = useHarnessMarkdownLinks()
  return (
    <div data-message-part-type="commentary" className="text-subtle select-text wrap-anywhere">
      <SivoQuorvelMarkdown codeSize="sm" components={components}>
        {content}
      </SivoQuorvelMarkdown>
    </div>
  )
}

interface HarnessReasoningMarkdownProps extends HarnessMarkdownProps {
  /**
   * Counts as true when left out; HarnessStepLine passes false while the step is running.
   */
  readonly isDone?: boolean | undefined
}

export function HarnessReasoningMarkdown({
  content,
  isDone = true
}: HarnessReasoningMarkdownProps) {
  const components = useHarnessMarkdownLinks()
  return (
    <div data-message-part-type="reasoning" className="text-muted select-text wrap-anywhere">
      <SivoQuorvelMarkdown codeSize="sm" isDone={isDone} components={components}>
        {content}
      </SivoQuorvelMarkdown>
    </div>
  )
}
