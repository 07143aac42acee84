import { TRPCError } from "@trpc/server"

/** The one that fits; the service refuses when there is none. */
export function findOne<Item>(items: readonly Item[], fits: (item: Item) => boolean): Item {
  const found = items.find(fits)
  if (found === undefined) throw new TRPCError({ code: "NOT_FOUND", message: "There is none." })
  return found
}
