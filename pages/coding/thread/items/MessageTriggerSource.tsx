/*
 * Describes who sent a message in the user's place and draws that as a line with icon, verb and
 * name. A loop's source is made from its prompt, and the line itself knows nothing of loops, so it
 * can show other sources too.
 */
import { IconClockRotateClockwise2, type IconComponent } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ModuleLink } from "../../../parts/links/index.ts"

/** What has sent a message in the user's place. */
export interface MessageTriggerSource {
  readonly icon: IconComponent
  readonly verb: string
  readonly name: string
  /**
   * Null leaves the name as plain text; otherwise it becomes a link.
   */
  readonly href: string | null
}

/** Of a message that a loop has sent. */
export function useLoopSource(prompt: string): MessageTriggerSource {
  // A prompt of an empty line, "  Check the tide " and "Then report" is named "Check the tide"; a
  // blank prompt gets an empty name.
  const t = useTranslations("Code")
  return {
    icon: IconClockRotateClockwise2,
    verb: t("session.thread.trigger_message.from_loop"),
    name: loopPromptTitle(prompt),
    href: null
  }
}

/** The first line that says something. */
export const loopPromptTitle = (prompt: string): string => /\S.*/.exec(prompt)?.[0].trimEnd() ?? ""

/** Stands above the message. */
export function TriggerSourceLine({ source }: { readonly source: MessageTriggerSource }) {
  // Renamed with a capital, because JSX takes a lowercase tag for an HTML element.
  const { icon: Icon, verb, name, href } = source
  const title = (
    <span dir="auto" className="min-w-0 truncate font-medium">
      {name}
    </span>
  )
  return (
    <p className="relative mb-1.5 flex items-center gap-1.5 text-ui-sm text-muted">
      <Icon size={16} aria-hidden className="absolute -start-hang" />
      <span className="shrink-0">{verb}</span>
      {href === null ? (
        title
      ) : (
        <ModuleLink href={href} source="chat_link" className="flex min-w-0">
          {title}
        </ModuleLink>
      )}
    </p>
  )
}
