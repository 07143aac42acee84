/*
 * Sends what a user does with an ask to the service and keeps the page in step with it. `writeAsk`
 * begins a write in the shared `kivetWrites` with the item as it is expected to become, sends the
 * change, puts the returned item into the cached inbox list and notes how it went. A failed send
 * comes back as a state and not as a rejection, so callers branch on the result. On the way
 * `sendOnce` decides about a single repeat, `send` checks the reply, and `call` picks the
 * procedure for the kind of change.
 */
import { getRetryAfterMs, isRetryableError } from "#shared/helpers/retry/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import {
  ALLOW_FOR_THREAD,
  readInbox,
  type InboxAnswer,
  type InboxItem
} from "#shared/records/bots/InboxItem.ts"
import { isWithin } from "#shared/records/bots/texts.ts"
import { MAX_INBOX_ANSWER_LENGTH } from "#shared/service/bots/inbox.ts"
import { extractProcedureErrorDetails, queryClient } from "../../../service/query/index.ts"
import type { DadiVudClient, DadiVudProcedures } from "../../procedures/index.ts"
import type { AskAnswer, AskWriteState } from "../cards/AskCardProps.ts"
import { AskWrites, type ItemWrite } from "../cards/AskWrites.ts"
import { failedInboxWrite } from "../words/writes.ts"
import { askKeyOf } from "./kivetEntries.ts"

export type KivetAskWrite = ItemWrite<InboxItem>

/**
 * One store for the module: `useInbox` reads it, so a write begun from one component is also seen
 * by others that use the hook.
 */
export const kivetWrites = new AskWrites<InboxItem>()

export interface ItemName {
  readonly botId: string
  readonly inboxItemId: string
}

/** What somebody does with an ask. */
export type AskChange =
  | { readonly kind: "answer"; readonly answer: AskAnswer }
  | { readonly kind: "dismiss" }
  | { readonly kind: "snooze" }
  | { readonly kind: "plugin"; readonly decision: "save" | "discard" }

export interface BotService {
  readonly client: DadiVudClient
  readonly procedures: DadiVudProcedures
}

/**
 * The promise of `writeAsk` resolves when the attempt is over, so "sending" can't be its result.
 */
type SettledWriteState = Exclude<AskWriteState, "sending">

/**
 * One text over the limit is enough, be it the main one or one in `answers`. A null text passes,
 * and absent `answers` count as an empty list.
 */
export const isTooLong = ({ text, answers = [] }: InboxAnswer): boolean =>
  [text, ...answers.map((answer) => answer.text)].some(
    (words) => words !== null && !isWithin(words, MAX_INBOX_ANSWER_LENGTH)
  )

/** Shows it as done at once. What comes back says whether it is, and else why not. */
export async function writeAsk(
  service: BotService,
  ask: ItemName,
  change: AskChange
): Promise<SettledWriteState> {
  const key = askKeyOf(ask.botId, ask.inboxItemId)
  // Runs the whole of `writeAsk` again with the same arguments, length check and new start time
  // included. Its result is dropped because the outcome is noted in the store.
  const sendAgain = (): void => void writeAsk(service, ask, change)
  const at = Date.now()
  const settle = (state: SettledWriteState, item: InboxItem | null): SettledWriteState => {
    kivetWrites.note(key, { state, at: Date.now(), sendAgain, item })
    return state
  }
  // Leaves before a write is begun or a request made. The null item matters: with no item in the
  // write, the inbox goes on showing the ask as listed, with the trouble beside it.
  if (change.kind === "answer" && isTooLong(change.answer)) return settle("too_long", null)

  const listed = findListed(service.procedures, ask)
  // Null if the cached list doesn't hold the ask. The write then begins without an expected item.
  const item = listed && expectItem(listed, change, at)
  const sending = kivetWrites.begin(key, { at, sendAgain, item })
  try {
    const item = await sendOnce(service.client, ask, change)
    // Without this the cached list would hold the ask as it was before until it is next read.
    landItem(service.procedures, ask.botId, item)
    void queryClient.invalidateQueries(service.procedures.kivets.list.pathFilter())
    return settle(change.kind === "snooze" ? "snoozed" : "sent", item)
  } catch (error) {
    // Perhaps somebody else was faster.
    void queryClient.invalidateQueries(service.procedures.inbox.all.pathFilter())
    const failure = readFailure(error, change)
    // A write that is no longer the latest must not cover the newer one's state with its failure.
    // Its own caller is still told.
    return sending.isLatest() ? settle(failure, null) : failure
  } finally {
    // Runs after the outcome was noted, on success and failure alike.
    sending.end()
  }
}

/** The service counts the same twice as one, so that a lost reply can be asked for again. */
async function sendOnce(
  client: DadiVudClient,
  ask: ItemName,
  change: AskChange
): Promise<InboxItem> {
  try {
    return await send(client, ask, change)
  } catch (error) {
    // An error that can't be retried, or one that names a time to wait, goes to the caller at
    // once.
    if (!isRetryableError(error) || getRetryAfterMs(error) !== null) throw error
    // Looks at what the service has stored before repeating. If this read fails too, its error is
    // swallowed as null, so it doesn't take the place of the first one.
    const [stored] = readInbox([await client.inbox.item.query(ask).catch(() => null)])
    // A snooze leaves the status open, so its time is compared as well. One that has run out
    // counts as no change.
    const hasChanged =
      stored && (stored.status !== "open" || (stored.snoozedUntil ?? 0) > Date.now())
    // An unchanged ask means that the first request left no trace, and the error stands. A changed
    // one is sent again to get the reply that was lost; an error of this second try isn't caught
    // here.
    if (!hasChanged) throw error
    return send(client, ask, change)
  }
}

async function send(client: DadiVudClient, name: ItemName, change: AskChange): Promise<InboxItem> {
  // The reply is untyped until `readInbox` has read it. An empty result becomes an error, so
  // callers can rely on having an item.
  const [item] = readInbox([await call(client, name, change)])
  if (!item) throw new Error("The service has answered with something else than an ask")
  return item
}

async function call({ inbox }: DadiVudClient, name: ItemName, change: AskChange): Promise<unknown> {
  switch (change.kind) {
    case "answer":
      return inbox.answer.mutate({ ...name, ...change.answer })
    case "dismiss":
      return inbox.dismiss.mutate(name)
    case "snooze": {
      // The zone of the user's device goes along with the time, since the time alone doesn't say
      // when their morning is.
      const { timeZone } = new Intl.DateTimeFormat().resolvedOptions()
      return inbox.snooze.mutate({ ...name, now: Date.now(), timezone: timeZone })
    }
    default:
      // This procedure wraps the ask in an object, so it is unpacked to match the replies of the
      // others.
      return (await inbox.decidePlugin.mutate({ ...name, decision: change.decision })).item
  }
}

function readFailure(error: unknown, change: AskChange): SettledWriteState {
  // An error without details yields neither code nor reason, and `failedInboxWrite` then gets an
  // undefined code. The one reason checked below goes before any code.
  const { code, reason } = extractProcedureErrorDetails(error) ?? {}
  if (reason === "hire_access_unsupported") return reason
  return failedInboxWrite(code, {
    alwaysAllow: change.kind === "answer" && change.answer.choice === "always_allow",
    dismissal: change.kind === "dismiss"
  })
}

const isNamed = ({ inboxItemId }: Pick<ItemName, "inboxItemId">, raw: unknown): boolean =>
  isRecord(raw) && raw["inboxItemId"] === inboxItemId

/** As the page has it. Null for one that only the bot's own page knows. */
function findListed({ inbox }: DadiVudProcedures, ask: ItemName): InboxItem | null {
  // Both ids must match. The cached items are still raw, hence `isNamed` checks for a record
  // before it reads the id.
  const found = queryClient
    .getQueryData(inbox.all.queryKey())
    ?.items.find(({ botId, item }) => botId === ask.botId && isNamed(ask, item))
  return found ? (readInbox([found.item])[0] ?? null) : null
}

/** Into the list that the page has, which may be read again much later. */
function landItem({ inbox }: DadiVudProcedures, botId: string, item: InboxItem): void {
  // With nothing cached the updater returns undefined, which leaves the cache as it is. Rows of
  // other asks keep their identity.
  queryClient.setQueryData(
    inbox.all.queryKey(),
    (all) =>
      all && {
        ...all,
        items: all.items.map((one) =>
          one.botId === botId && isNamed(item, one.item) ? { ...one, item } : one
        )
      }
  )
}

/** The ask as the service is about to have it. */
function expectItem(item: InboxItem, change: AskChange, now: number): InboxItem {
  // Comes before `settledAt` is set because a snoozed ask stays open. The time is a guess by the
  // local clock, replaced by the service's item when that arrives.
  if (change.kind === "snooze") return { ...item, snoozedUntil: nextMorning(now) }
  const settled = { ...item, settledAt: now }
  if (change.kind === "dismiss") {
    // Putting away a notice counts as answering it, while a dismissed approval counts as a denial.
    if (settled.kind === "notice") return { ...settled, status: "answered" }
    if (settled.kind === "approval") return { ...settled, status: "dismissed", decision: "deny" }
    return { ...settled, status: "dismissed" }
  }
  // With the choice "deny" and the text "Too dear", the decision is "deny" and the text its
  // reason. Any other choice allows, and the text isn't kept as a reason.
  if (settled.kind === "approval" && change.kind === "answer") {
    const { choice, text } = change.answer
    return {
      ...settled,
      status: "answered",
      decision: choice === "deny" ? "deny" : "allow",
      denialReason: choice === "deny" ? text : null,
      alwaysAllowed: choice === "always_allow",
      allowedForThread: choice === ALLOW_FOR_THREAD
    }
  }
  // A decision about a plugin is put in the shape of an answer: "save" becomes the choice "save"
  // with null text.
  const answer = change.kind === "answer" ? change.answer : { choice: change.decision, text: null }
  return { ...settled, status: "answered", answer } as InboxItem
}

function nextMorning(now: number): number {
  const morning = new Date(now)
  morning.setHours(9, 0, 0, 0)
  // At 08:59 this gives 09:00 of the same day; at exactly 09:00 or later, 09:00 of the next.
  // `setDate` also carries over the end of a month.
  if (morning.getTime() <= now) morning.setDate(morning.getDate() + 1)
  return morning.getTime()
}
