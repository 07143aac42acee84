import type { ReactNode } from "react"
import {
  CodeLines,
  IconCheck,
  IconCopy,
  SivoButton,
  useCopied
} from "../../../base/design-system/index.ts"
import { NON_COPYABLE } from "../copying/nonCopyable.ts"

export interface CodePreviewProps {
  readonly code: string
  readonly copyLabel: string
  readonly language: string
  /** More code is to come. */
  readonly isStreaming: boolean
  /** Answers whether the code is on the clipboard now. */
  readonly onCopy: () => Promise<boolean>
}

export interface CodeWithActionsProps extends CodePreviewProps {
  /** Buttons before the one that copies. */
  readonly actions?: ReactNode
  /** What is shown in place of the code. */
  readonly children?: ReactNode
}

export function CodeWithActions({
  code,
  copyLabel,
  language,
  onCopy,
  actions,
  children
}: CodeWithActionsProps) {
  const [isCopied, setCopied] = useCopied()
  return (
    <>
      <div className="markdown-code-actions select-none" {...NON_COPYABLE}>
        {actions}
        <SivoButton
          variant="ghost"
          size="xs"
          mode="icon-only"
          icon={isCopied ? IconCheck : IconCopy}
          aria-label={copyLabel}
          onClick={() => void onCopy().then(setCopied)}
        />
      </div>
      {children ?? <CodeLines code={code} language={language} />}
    </>
  )
}
