import { useMemo } from "react"
import type { InboxItemOf } from "#shared/records/bots/InboxItem.ts"
import { toast } from "../../../base/design-system/index.ts"
import { usePageStore } from "../../../service/account-change/index.ts"
import { useBotId, useDadiVudClient, useDadiVudTRPC } from "../../procedures/index.ts"
import type { AskAnswer } from "../cards/AskCardProps.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import { withoutEndedSnoozes } from "../words/writes.ts"
import { askKeyOf } from "./kivetEntries.ts"
import { kivetWrites, writeAsk, type AskChange } from "./kivetWrites.ts"

type PluginCard = Pick<InboxItemOf<"plugin">, "inboxItemId">

/** What was done with asks on this page, by their keys, and the way to do more. Who names no bot means that of the page. */
export function useInbox(now: number) {
  const t = useAskTexts()
  const client = useDadiVudClient()
  const procedures = useDadiVudTRPC()
  const here = useBotId()
  const all = usePageStore(kivetWrites)
  const snoozedUntil = useMemo(
    () => new Map(Array.from(all, ([key, { item }]) => [key, item?.snoozedUntil ?? 0] as const)),
    [all]
  )
  const writes = useMemo(
    () => withoutEndedSnoozes(all, snoozedUntil, now),
    [all, snoozedUntil, now]
  )
  /** True once the service has it. */
  const write = async (
    inboxItemId: string,
    change: AskChange,
    botId: string = here
  ): Promise<boolean> => {
    const toastId = `ask ${askKeyOf(botId, inboxItemId)}`
    const state = await writeAsk({ client, procedures }, { botId, inboxItemId }, change)
    if (state === "sent" || state === "snoozed") {
      toast.dismiss(toastId)
      return true
    }
    // By then the next card has the user's attention, or another page.
    if (state !== "too_long") toast.error(t(`write.${state}`), { id: toastId })
    return false
  }
  return {
    writes,
    snoozedUntil,
    answer: (inboxItemId: string, answer: AskAnswer, botId?: string) =>
      write(inboxItemId, { kind: "answer", answer }, botId),
    dismiss: (inboxItemId: string, botId?: string) =>
      write(inboxItemId, { kind: "dismiss" }, botId),
    snooze: (inboxItemId: string, botId?: string) => write(inboxItemId, { kind: "snooze" }, botId),
    decidePlugin: ({ inboxItemId }: PluginCard, decision: "save" | "discard", botId?: string) =>
      write(inboxItemId, { kind: "plugin", decision }, botId)
  }
}
