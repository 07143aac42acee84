import { SivoQuorvelMarkdown, type MarkdownComponents } from "../../../parts/markdown/index.ts"
import { MessageLink } from "../../message-parts/index.ts"

const components: MarkdownComponents = {
  a: ({ href, children }) => <MessageLink href={href}>{children}</MessageLink>,
  // A picture would tell its server that the question was read.
  img: ({ alt }) => <span>{alt}</span>
}

/** What explains a question. */
export function QuestionContextMarkdown({ content }: { readonly content: string }) {
  return (
    <div
      data-testid="ask-user-question-context"
      className="max-h-[min(24vh,200px)] overflow-y-auto wrap-anywhere whitespace-normal text-muted select-text"
    >
      <SivoQuorvelMarkdown codeSize="sm" components={components}>
        {content}
      </SivoQuorvelMarkdown>
    </div>
  )
}
