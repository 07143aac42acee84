import {
  type ChatMessage,
  type ChatMessagesList,
  isSameMessage,
  nameMessage
} from "#shared/records/chat/index.ts"

/** The loaded pages, the newest first. Each holds whole turns, and only what is shown of them. */
export interface MessagesPages {
  readonly pages: ChatMessagesList[]
  /** The turn below which each page was read, null for the newest. */
  readonly pageParams: (number | null)[]
}

/** As many turns as the service is asked for at once. */
export const pageTurns = 20

/** One list, the oldest message first. What is said of the whole chat stands in the newest page. */
export function flattenChatMessagesPages({
  pages
}: Pick<MessagesPages, "pages">): ChatMessagesList {
  return {
    ...pages[0],
    items: pages.toReversed().flatMap(({ items }) => items),
    nextCursor: pages.at(-1)?.nextCursor
  }
}

/** Changes the messages where they are. New ones go to the newest page. */
export function updateMessagesPages(
  data: MessagesPages | undefined,
  update: (messages: ChatMessage[]) => ChatMessage[]
): MessagesPages {
  const [newest = { items: [], nextCursor: undefined }, ...older] = data?.pages ?? []
  const updated = update(data ? flattenChatMessagesPages(data).items : [])
  const byKey = new Map(updated.map((message) => [nameMessage(message), message]))
  const onOlderPages = new Set(older.flatMap(({ items }) => items.map(nameMessage)))
  return {
    pages: [
      { ...newest, items: updated.filter((message) => !onOlderPages.has(nameMessage(message))) },
      ...older.map((page) =>
        withItems(
          page,
          page.items.flatMap((item) => byKey.get(nameMessage(item)) ?? [])
        )
      )
    ],
    pageParams: data?.pageParams ?? [null]
  }
}

/** The pages with one message replaced; null when it is on none of them. */
export function replaceMessageOnPage(
  data: MessagesPages,
  message: ChatMessage
): MessagesPages | null {
  for (const [pageIndex, page] of data.pages.entries()) {
    const index = page.items.findLastIndex((item) => isSameMessage(item, message))
    if (index < 0) continue
    const items = page.items.with(index, message)
    return { ...data, pages: data.pages.with(pageIndex, { ...page, items }) }
  }
  return null
}

/** Remembers which messages a write has removed: their documents no longer belong to what is shown. */
export function markRemovedOffBranch(
  data: MessagesPages,
  before: readonly ChatMessage[],
  after: readonly ChatMessage[]
): MessagesPages {
  const [newest, ...older] = data.pages
  const kept = new Set(after.map(nameMessage))
  const removed = before.filter((message) => !kept.has(nameMessage(message)))
  if (!newest || removed.length === 0) return data
  return { ...data, pages: [withOffBranch(newest, removed), ...older] }
}

/** What stands before a turn. The messages from there on no longer belong to what is shown. */
export function chatMessagesBeforeTurn(list: ChatMessagesList, turn: number): ChatMessagesList
export function chatMessagesBeforeTurn(
  list: ChatMessagesList | undefined,
  turn: number
): ChatMessagesList | undefined
export function chatMessagesBeforeTurn(
  list: ChatMessagesList | undefined,
  turn: number
): ChatMessagesList | undefined {
  if (!list) return undefined
  const removed = list.items.filter((message) => message.turn >= turn)
  const items = list.items.filter((message) => message.turn < turn)
  return withOffBranch({ ...list, items }, removed)
}

/** Reads the newest page and, one after the other, those below it until the turn is among them. */
export async function fetchPagesDownTo(
  readPage: (chatId: string, cursor: number | null) => Promise<ChatMessagesList>,
  chatId: string,
  turn: number | undefined
): Promise<ChatMessagesList[]> {
  const pages = [await readPage(chatId, null)]
  for (;;) {
    const cursor = pages.at(-1)?.nextCursor
    if (turn === undefined || cursor === undefined || cursor <= turn) return pages
    pages.push(await readPage(chatId, cursor))
  }
}

/**
 * The service's newest pages in place of all that the page holds from their first turn on. Older turns
 * stay as long as the new ones follow them.
 */
export function replaceNewestPages(
  data: MessagesPages | undefined,
  newest: readonly ChatMessagesList[]
): MessagesPages {
  const oldest = newest.at(-1)?.items[0]
  const start = oldest?.turn ?? 0
  const older = data ? pagesBefore(data.pages, start) : []
  const last = older[0]?.items.at(-1)
  const isFollowed = last?.id === oldest?.parentId && last?.version === oldest?.parentVersion
  const { items: _, nextCursor: __, ...flags } = data?.pages[0] ?? { items: [] }
  const pages = [
    ...newest.map((page, index) => ({
      // A reply tells the messages alone.
      ...(index === 0 && flags),
      ...page,
      ...(index === newest.length - 1 && { nextCursor: start > 0 ? start : undefined })
    })),
    ...(last && isFollowed ? older : [])
  ]
  return {
    pages,
    pageParams: pages.map((_, index) => pages[index - 1]?.nextCursor ?? null)
  }
}

function pagesBefore(pages: readonly ChatMessagesList[], turn: number): ChatMessagesList[] {
  const [rest, next, ...others] = pages
    .map((page) =>
      withItems(
        page,
        page.items.filter((message) => message.turn < turn)
      )
    )
    .filter(({ items }) => items.length > 0)
  if (!rest) return []
  if (!next) return [rest]
  // Each new turn pushes one out of the newest page. They gather in the next one until it is full.
  const turns = new Set([...next.items, ...rest.items].map(({ turn }) => turn))
  return turns.size > pageTurns
    ? [rest, next, ...others]
    : [{ ...next, items: [...next.items, ...rest.items] }, ...others]
}

/** The same page when nothing on it has changed, so that nobody draws or sends it again. */
function withItems(page: ChatMessagesList, items: ChatMessage[]): ChatMessagesList {
  const isSame =
    items.length === page.items.length && items.every((item, index) => item === page.items[index])
  return isSame ? page : { ...page, items }
}

function withOffBranch(list: ChatMessagesList, removed: readonly ChatMessage[]): ChatMessagesList {
  return {
    ...list,
    canvasMessagesOffActiveBranch: [
      ...(list.canvasMessagesOffActiveBranch ?? []),
      ...removed.map(({ id, version }) => ({ id, version }))
    ]
  }
}
