/*
 * Turns the schema of one item into the schema of a whole stream. The first check only asks for an
 * async iterator; items are parsed one by one as the consumer pulls them, so a bad item fails the
 * stream midway, after earlier ones were delivered.
 */
import { isTrackedEnvelope, tracked, type TrackedEnvelope } from "@trpc/server"
import { z } from "zod"

/** Checks what each event of a stream carries, and leaves its id. */
export const trackedSubscriptionOutput = <Item extends z.ZodType>(outputItem: Item) =>
  z
    .custom<AsyncIterable<TrackedEnvelope<z.input<Item>>>>(
      (value) =>
        typeof value === "object" &&
        value !== null &&
        Symbol.asyncIterator in value &&
        typeof value[Symbol.asyncIterator] === "function"
    )
    .transform((events) => parseEvents(events, outputItem))

async function* parseEvents<Item extends z.ZodType>(
  events: AsyncIterable<unknown>,
  outputItem: Item
): AsyncGenerator<TrackedEnvelope<z.output<Item>>, void> {
  for await (const event of events) {
    if (!isTrackedEnvelope(event)) throw new TypeError("Expected tracked subscription output")
    // The envelope is read as a tuple, so its id can go unchanged onto the parsed data.
    const [id, data] = event
    yield tracked(id, await outputItem.parseAsync(data))
  }
}
