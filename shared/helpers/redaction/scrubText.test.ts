import { readFileSync } from "node:fs"
import { describe, expect, it } from "vitest"
import { scrubText } from "./scrubText.ts"

const linesOf = (fixture: string) =>
  readFileSync(new URL(`fixtures/${fixture}`, import.meta.url), "utf8")
    .split("\n")
    .filter((line) => line !== "")

/** Every secret in the fixture is spelled "hunter". */
it.each(linesOf("secrets.txt"))("hides the secret of %s", (line) => {
  const scrubbed = scrubText(line)
  expect(scrubbed).not.toContain("hunter")
  expect(scrubText(scrubbed)).toBe(scrubbed)
})

it("leaves ordinary logs, paths and code as they are", () => {
  const lines = linesOf("ordinary.log")
  expect(lines.map(scrubText)).toEqual(lines)
})

describe("what stays around a secret", () => {
  it.each([
    [`{"accessToken":"a b","expiresIn":3600}`, `{[REDACTED:accessToken],"expiresIn":3600}`],
    ["DB_Password = hunter # old", "[REDACTED:DB_Password] # old"],
    ["?api_key=hunter&page=2", "?[REDACTED:api_key]&page=2"],
    ["X-My-Cookie : a=b; c=d\r\nHost: x", "X-My-Cookie : [REDACTED]\r\nHost: x"],
    ["authorization:\n  Token hunter\nhost: x", "authorization:\n  [REDACTED]\nhost: x"],
    ['-H "X: bearer  abc.def" -v', '-H "X: bearer [REDACTED]" -v'],
    ["the Basic idea", "the Basic [REDACTED]"],
    ["postgres://bob:hunter@localhost/db", "postgres://[REDACTED]@localhost/db"],
    ["docker login -u bob -p 'a b' x.com", "docker login -u bob -p '[REDACTED]' x.com"],
    [`["--token", "hunter", "--verbose"]`, `["--token", "[REDACTED]", "--verbose"]`],
    ["run --password --token x", "run --password --token [REDACTED]"],
    [
      "curl \\\n  -u bob:hunter \\\n  https://x.com",
      "curl \\\n  -u [REDACTED] \\\n  https://x.com"
    ],
    ["- name: API_KEY\n  value: hunter\n", "- name: API_KEY\n  value: [REDACTED]\n"],
    ["token: |\n  hunter\nnext: 1", "[REDACTED:token]\nnext: 1"],
    ["\u001b[31mred\u001b[0m \u001b]8;;https://x.com\u0007link\u001b]8;;\u0007", "red link"],
    ["refresh_tokens=4096 max_tokens=4096", "[REDACTED:refresh_tokens] max_tokens=4096"]
  ])("%j", (text, scrubbed) => {
    expect(scrubText(text)).toBe(scrubbed)
  })
})

describe("long secrets", () => {
  it.each([
    ["without quotes", (secret: string) => `token=${secret}`],
    ["in quotes", (secret: string) => `token="${secret}"`],
    ["in quotes that never close", (secret: string) => `token="${secret}`],
    ["behind a flag", (secret: string) => `--token ${secret}`],
    ["in a list", (secret: string) => `tokens=["a", "${secret}"]`]
  ])("go whole %s", (_, write) => {
    for (const length of [255, 256, 257, 70_000, 3_000_000]) {
      expect(scrubText(`${write("x.".repeat(length / 2))}\nnext`)).toMatch(
        /^(?:\[REDACTED:tokens?\]|--token \[REDACTED\])\nnext$/
      )
    }
  })
})

describe("private keys", () => {
  const begin = "-----BEGIN RSA PRIVATE KEY-----"
  const end = "-----END RSA PRIVATE KEY-----"
  const line = "MIIEpAIBAAKCAQEA/x+y\n"

  it.each([
    ["a whole block", `a\n${begin}\n${line.repeat(20)}${end}\nb`, "a\n[REDACTED]\nb"],
    [
      "a block in JSON",
      JSON.stringify({ k: `${begin}\n${line.repeat(2)}${end}\n` }),
      '{"k":"[REDACTED]\\n"}'
    ],
    [
      "a block that was cut off",
      `${begin}\n${line.repeat(3)}MIIE\nThe end.`,
      "[REDACTED]\nThe end."
    ],
    [
      "a block too long for its end marker",
      `${begin}\n${line.repeat(1000)}${end}`,
      `[REDACTED]\n${end}`
    ],
    ["a block inside a block", `${begin}\n${begin}\n${line}${end}`, "[REDACTED]"]
  ])("%s", (_, text, scrubbed) => {
    expect(scrubText(text)).toBe(scrubbed)
  })
})

/** Written in two parts, or scanners of repositories take them for real ones. */
it.each([
  ["eyJhbGciOiJIUzI1NiJ9", ".eyJzdWIiOiIxIn0.c2lnbmF0dXJl"],
  ["gh", `p_${"a1B2".repeat(9)}`],
  ["glpat", `-${"a1B2".repeat(5)}`],
  ["xoxb", "-123456789012-abcdefghijkl"],
  ["AKI", `A${"A1B2".repeat(4)}`],
  ["sk", `-proj-${"a1B2".repeat(8)}`],
  ["sk", `_live_${"a1B2".repeat(6)}`],
  ["$2b", `$12$${"a1B2".repeat(13)}a`]
])("knows the token %s… anywhere", (start, rest) => {
  expect(scrubText(`got ${start}${rest}, retrying`)).toBe("got [REDACTED], retrying")
})
