import { shareEqualParts } from "#shared/helpers/values/shareEqualParts.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionList } from "../../session-records/index.ts"

/**
 * Keeps the known record of each session that is as it was, so that its row is not drawn again. Sessions
 * change places all the time: comparing place by place would take most of them for others.
 */
export function shareSessionList(known: unknown, fresh: unknown): unknown {
  // What was selected from the list has the shared records already.
  if (!known || known === fresh || Array.isArray(fresh)) return fresh
  const knownList = known as SessionList
  const byId = new Map<string, CodeSession>()
  for (const { items } of knownList.pages) for (const item of items) byId.set(item.id, item)
  const { pages, pageParams } = fresh as SessionList
  const shared = pages.map((page, index) => {
    const items = page.items.map((item) => shareEqualParts(byId.get(item.id), item) as CodeSession)
    const before = knownList.pages[index]
    const isSame =
      before?.nextCursor === page.nextCursor &&
      before.items.length === items.length &&
      items.every((item, place) => item === before.items[place])
    return isSame ? before : { items, nextCursor: page.nextCursor }
  })
  const isSame =
    shared.length === knownList.pages.length &&
    shared.every((page, index) => page === knownList.pages[index])
  return isSame ? known : { pages: shared, pageParams }
}
