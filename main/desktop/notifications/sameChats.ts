import type { UnreadChat } from "#shared/desktop/notifications/rpc.ts"

/** Whether two lists show the same; their order counts. */
export function sameChats(a: readonly UnreadChat[], b: readonly UnreadChat[]): boolean {
  return (
    a.length === b.length &&
    a.every(({ id, title, route, updatedAt }, index) => {
      const other = b[index]
      return (
        id === other?.id &&
        title === other.title &&
        route === other.route &&
        updatedAt === other.updatedAt
      )
    })
  )
}
