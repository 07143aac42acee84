/*
 * Replaces the link of the ordinary answer markdown and keeps its other components. BotLink tries
 * the href as a project post first and as a bot's link second. For the latter, useOpener yields
 * the function that opens the target, or null, and null turns the link into plain text.
 */
import type { MouseEvent } from "react"
import { botNotificationRoute } from "#shared/records/bots/botNotificationRoute.ts"
import type { MarkdownComponents, MarkdownElementProps } from "../../../../parts/markdown/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../../service/navigation/index.ts"
import { answerMarkdownComponents } from "../../../../talk/message-parts/index.ts"
import { projectPostOfHref } from "../../../projects/index.ts"
import { resolveWorkerReference } from "../../rows/inputRail.ts"
import { botLinkOfHref, type BotLink as Target } from "../../rows/links.ts"
import { useThreadHost } from "../ThreadHost.ts"
import { ProjectPostLink } from "./ProjectPostLink.tsx"

const AnswerLink = answerMarkdownComponents.a!

/** What a bot has linked: its threads, asks and documents open here, all else as in any answer. */
function BotLink({ children, ...props }: MarkdownElementProps<"a">) {
  const link = botLinkOfHref(props.href)
  // A hook, so it has to run before the returns below, also when link is null.
  const open = useOpener(link)
  const post = projectPostOfHref(props.href, location.origin)
  if (post) return <ProjectPostLink post={post}>{children}</ProjectPostLink>
  if (link === null) return <AnswerLink {...props}>{children}</AnswerLink>
  // What can't be opened here is no dead link.
  if (!open) return <span>{children}</span>
  const follow = (event: MouseEvent): void => {
    // Keeps the browser from loading the href, as open does the moving.
    event.preventDefault()
    open()
  }
  return (
    <AnswerLink {...props} onClick={follow}>
      {children}
    </AnswerLink>
  )
}

function useOpener(link: Target | null): (() => void) | null {
  const { workers, onOpenDocument } = useThreadHost()
  const { push } = useAppNavigationActions()
  switch (link?.kind) {
    case "thread": {
      const worker = resolveWorkerReference(link.reference, workers)
      const open = workers?.open
      // A thread needs both a worker found for the reference and a host that can open it. If
      // either is missing, the link can't be followed.
      return worker && open ? () => open(worker.id) : null
    }
    case "document":
      return onOpenDocument && (() => onOpenDocument(link.path))
    case "ask":
      return () => push(botNotificationRoute({ inboxItemId: link.inboxItemId }, link.botId))
    case "bot":
      return () => push(codeRoutes.kivet({ botId: link.botId }))
    default:
      return null
  }
}

/** Who draws what in the words of a bot. */
export const botMarkdownComponents: MarkdownComponents = { ...answerMarkdownComponents, a: BotLink }
