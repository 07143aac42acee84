/*
 * Draws an item that is neither the user's nor an answer or a brief: a failed session as a danger
 * notice, anything else as a muted line on an app's connection.
 */
import { SivoAlert } from "../../../base/design-system/index.ts"
import { MessageColumn } from "../../../talk/messages/index.ts"
import type { SideItem } from "../rows/Wake.ts"
import { failureWords } from "../words/failureWords.ts"
import { useThreadHost } from "./ThreadHost.ts"

/** What happened between the bot's wakes, in a line. */
export function SideNote({
  item
}: {
  /**
   * ThreadEntryView returns for these kinds before it comes here. With them and "session_failed"
   * gone, the type is narrow enough to read app and isConnected.
   */
  readonly item: Exclude<SideItem, { kind: "user" | "answer" | "brief" }>
}) {
  const { copy, botName } = useThreadHost()
  if (item.kind === "session_failed") {
    return (
      <MessageColumn isQuestion={false} hasBar={false}>
        <FailureNotice words={failureWords(item, botName, copy)} />
      </MessageColumn>
    )
  }
  return (
    <MessageColumn isQuestion={false} hasBar={false}>
      <p className="text-ui-sm wrap-anywhere text-muted">
        {copy.event.connection(item.app, item.isConnected)}
      </p>
    </MessageColumn>
  )
}

/**
 * A detail of null leaves its paragraph out. The detail finds its own text direction.
 */
export const FailureNotice = ({ words }: { readonly words: ReturnType<typeof failureWords> }) => (
  <SivoAlert status="danger" title={words.title} className="-mx-hang wrap-anywhere">
    <p className="select-text">{words.line}</p>
    {words.detail !== null && (
      <p dir="auto" className="mt-1 text-ui-xs text-subtle italic select-text">
        {words.detail}
      </p>
    )}
  </SivoAlert>
)
