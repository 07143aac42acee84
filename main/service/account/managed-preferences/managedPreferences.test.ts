import { Effect } from "effect"
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it } from "vitest"
import { checkServerURL } from "./managedServer.ts"
import { parseRegQuery, pickPlistValues } from "./managedValues.ts"
import { readMac } from "./readManagedValues.ts"

it("reads what Windows prints of a registry key", () => {
  const output = [
    "",
    "HKEY_LOCAL_MACHINE\\SOFTWARE\\Policies\\Oska",
    "    ServerURL    REG_SZ    https://old.example/",
    "    Data folder    REG_EXPAND_SZ    %USERPROFILE%\\Oska  files",
    "    Level    REG_DWORD    0x10",
    "    Limit    REG_QWORD    0x1ffffffff",
    "    Hosts    REG_MULTI_SZ    a\\0b",
    "    Empty    REG_SZ    ",
    "    ServerURL    REG_SZ    https://chat.example/",
    "",
    "HKEY_LOCAL_MACHINE\\SOFTWARE\\Policies\\Oska\\More",
    ""
  ].join("\r\n")
  expect(Object.fromEntries(parseRegQuery(output))).toEqual({
    ServerURL: "https://chat.example/",
    "Data folder": "%USERPROFILE%\\Oska  files",
    Level: 16,
    Limit: 0x1_ffff_ffff,
    Empty: ""
  })
})

it.each([
  { text: '{"a":"x","b":false,"c":3}', values: { a: "x", b: false, c: 3 } },
  { text: '{"a":["x"],"b":{},"c":null}', values: {} },
  { text: '{"a":', values: {} },
  { text: '["a"]', values: {} }
])("picks the plain values of $text", ({ text, values }) => {
  const picked = pickPlistValues(text, ["a", "b", "c", "toString"])
  expect(Object.fromEntries(picked)).toEqual(values)
})

it("prefers what is set for the user on macOS, and falls back to what is set for the machine", async () => {
  const folder = mkdtempSync(join(tmpdir(), "managed-"))
  mkdirSync(join(folder, "nora"))
  writeFileSync(join(folder, "nora/app.plist"), '{"both":"user","list":["x"]}')
  writeFileSync(join(folder, "app.plist"), '{"both":"machine","list":"machine","one":1}')
  const location = { macDomain: "app", macManagedPreferencesDir: folder }
  const read = (userName: string) =>
    Effect.runPromise(
      readMac(location, userName, ["both", "list", "one", "none"], (file) =>
        Effect.sync(() => readFileSync(file, "utf8"))
      )
    )
  expect([...(await read("nora"))]).toEqual([
    ["both", "user"],
    ["list", "machine"],
    ["one", 1],
    ["none", undefined]
  ])
  expect((await read("idris")).get("both")).toBe("machine")
  rmSync(folder, { recursive: true })
})

it.each([
  { value: "https://Chat.Example.com/a?b#c", check: { url: "https://chat.example.com/" } },
  { value: "chat.example.com", check: { problem: "not_url" } },
  { value: "chat.example.com:8443", check: { problem: "scheme" } },
  { value: "http://chat.example.com", check: { problem: "scheme" } },
  { value: "https://nora:secret@chat.example.com", check: { problem: "credentials" } },
  { value: "https://co.uk", check: { problem: "host" } }
])("checks the managed server $value", ({ value, check }) => {
  expect(checkServerURL(value)).toEqual(check)
})
