import { readFileSync } from "node:fs"
import { type Bench, timed } from "#scripts/measure.ts"
import { scrubText } from "./scrubText.ts"

const megabyteOf = (text: string) => text.repeat(Math.ceil(1_000_000 / text.length))

const log = megabyteOf(readFileSync(new URL("fixtures/ordinary.log", import.meta.url), "utf8"))

/** Texts that cost most for their length: each starts many matches and finishes none. */
const hostile = ["echo -n ", "curl -u ", "token='", "a:", "://a:b", "-----BEGIN PRIVATE KEY-----"]

export default [
  {
    name: "scrub 1 MB of logs",
    unit: "ms",
    limit: 500,
    measure: () => timed(() => scrubText(log))
  },
  ...hostile.map((text) => ({
    name: `scrub 1 MB of ${JSON.stringify(text)}`,
    unit: "ms",
    limit: 2000,
    measure: () => timed(() => scrubText(megabyteOf(text)))
  }))
] satisfies Bench[]
