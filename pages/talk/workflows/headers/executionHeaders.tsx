/*
 * Builds the headers that mark the start and the three ends of a run. They differ just in their
 * message key; the shared Header fills in the workflow's name and the link, and passes the text to
 * ExecutionHeader.
 */
import type { ReactNode } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ExecutionDetailLink } from "./ExecutionDetailLink.tsx"
import { ExecutionHeader } from "./ExecutionHeader.tsx"

export interface ExecutionHeaderProps {
  readonly workflowLabel: string
  /** Where the service tells more of the run. */
  readonly detailsLink: string | undefined
}

export const ExecutionStartHeader = (props: ExecutionHeaderProps) => (
  <Header {...props} messageKey="workflow.execution.start_header" />
)

export const ExecutionDoneHeader = (props: ExecutionHeaderProps) => (
  <Header {...props} messageKey="workflow.execution.done_header" />
)

export const ExecutionStoppedHeader = (props: ExecutionHeaderProps) => (
  <Header {...props} messageKey="workflow.execution.stop.header" />
)

export const ExecutionFailedHeader = (props: ExecutionHeaderProps) => (
  <Header {...props} messageKey="workflow.execution.failed_header" />
)

/** Without an address the text stays as it is. */
const linkTo = (href: string | undefined) => (text: ReactNode) =>
  href ? <ExecutionDetailLink href={href} label={text} /> : text

interface HeaderProps extends ExecutionHeaderProps {
  /**
   * Written out because the keys are not regular: "stop.header" has a dot where the others have an
   * underscore.
   */
  readonly messageKey: `workflow.execution.${"start_header" | "done_header" | "stop.header" | "failed_header"}`
}

function Header({ workflowLabel, detailsLink, messageKey }: HeaderProps) {
  const t = useTranslations("Chat")
  // The message decides where the link stands: t.rich calls the link function with the text that
  // the message encloses in it.
  const label = t.rich(messageKey, {
    workflow_name: workflowLabel,
    link: linkTo(detailsLink)
  })
  return <ExecutionHeader label={label} />
}
