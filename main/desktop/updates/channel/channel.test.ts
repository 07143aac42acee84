/*
 * Checks which channel a version follows for a given stored choice, and what is left in the store
 * when a write or clear breaks off. The table calls chooseChannel directly; the other test runs
 * makeChannelSettings over a Map that refuses the channel key and every removal.
 */
import { Effect } from "effect"
import { expect, it, test } from "vitest"
import {
  CHANNEL_DEFAULT_KEY,
  CHANNEL_KEY,
  makeChannelSettings,
  type KeyValues
} from "./channelSettings.ts"
import { chooseChannel } from "./chooseChannel.ts"

test.for<readonly [string, unknown, unknown, string]>([
  ["1.2.0", undefined, undefined, "latest"],
  ["1.2.0-beta.1", undefined, undefined, "beta"],
  ["1.2.0", "beta", "latest", "beta"],
  ["1.2.0-beta.1", "latest", "latest", "beta"],
  ["1.2.0", "nightly", "latest", "latest"],
  ["1.2.0", { beta: true }, "latest", "latest"]
])("%s with the choice %j made on %j follows %s", ([version, channel, channelDefault, follows]) => {
  expect(chooseChannel(version, { channel, channelDefault })).toBe(follows)
})

it("keeps the earlier choice when a disk takes only half of the new one", async () => {
  const stored = new Map([[CHANNEL_KEY, '"latest"']])
  const kv: KeyValues = {
    get: (key) => Effect.sync(() => stored.get(key)),
    set: (key, text) =>
      key === CHANNEL_KEY ? Effect.fail("disk full") : Effect.sync(() => stored.set(key, text)),
    remove: () => Effect.fail("disk full")
  }
  const settings = makeChannelSettings(kv)
  // Neither step rejects, since failures are logged and become undefined. The default is stored
  // before the channel is refused, so a beta version still finds no matching choice.
  await Effect.runPromise(Effect.andThen(settings.write("beta", "latest"), settings.clear))
  expect(Object.fromEntries(stored)).toEqual({
    [CHANNEL_KEY]: '"latest"',
    [CHANNEL_DEFAULT_KEY]: '"latest"'
  })
  // Text cut off halfway must read as no choice.
  stored.set(CHANNEL_KEY, "{half")
  expect(await Effect.runPromise(settings.read(CHANNEL_KEY))).toBeUndefined()
})
