/*
 * Pins down which uses of a tool are allowed, refused or asked about, and how far a grant reaches.
 * `decide` fills in a whole case, so that a row names only what it varies. The last two tests feed
 * what offerGrants offers back into covers, which holds the two to each other.
 */
import { expect, it } from "vitest"
import type { Access } from "./Access.ts"
import { decidePermission, type PermissionCase } from "./decidePermission.ts"
import { covers, offerGrants } from "./grants.ts"
import { ToolSettingsSchema } from "./ToolSettings.ts"

/**
 * Parsing `{}` gives the defaults of the schema: paths outside are asked about, and auto approval
 * is on. `rest` is spread last and so replaces any of these.
 */
const decide = (access: Access, rest: Partial<Omit<PermissionCase, "access">> = {}) =>
  decidePermission({
    toolName: "tool",
    access,
    policy: "ask",
    settings: ToolSettingsSchema.parse({}),
    grants: [],
    roots: ["/work"],
    ...rest
  }).type

const command = (command: string): Access => ({ kind: "command", command })
const read = (path: string): Access => ({ kind: "read", path })
const write = (path: string): Access => ({ kind: "write", path })

// "/worker/a" starts with the letters of the root "/work" and still lies outside it, so even
// "auto" asks. A comparison of bare text would let it pass.
it.each([
  { access: read("/work/a"), ask: "allowed", auto: "allowed", full: "allowed" },
  { access: write("/work/a"), ask: "ask", auto: "allowed", full: "allowed" },
  { access: read("/worker/a"), ask: "ask", auto: "ask", full: "allowed" },
  { access: write("/etc/a"), ask: "ask", auto: "ask", full: "allowed" },
  { access: command("npm test"), ask: "allowed", auto: "allowed", full: "allowed" },
  { access: command("rm -r x"), ask: "ask", auto: "ask", full: "allowed" }
] as const)("lets the policy decide on $access", ({ access, ...decisions }) => {
  for (const policy of ["ask", "auto", "full"] as const) {
    // The policy is the message of the check: without it a failing row wouldn't tell which of the
    // three went wrong.
    expect(decide(access, { policy }), policy).toBe(decisions[policy])
  }
})

// Each line starts like a harmless form and then adds a second command, an option, a path that
// leaves the folder, or a redirection.
it.each([
  "npm test; rm -r x",
  "npm test\nrm -r x",
  "git diff --output=x",
  "git diff --no-index /etc/passwd x",
  "git log $(rm -r x)",
  "node --test ../x.js",
  "node --test --require=/x.js",
  "ls > x"
])("takes %j for no harmless command", (text) => {
  expect(decide(command(text))).toBe("ask")
})

it("keeps to what the settings of the machine say, whatever the policy", () => {
  const settings = ToolSettingsSchema.parse({
    enabled_tools: ["read_file", "write_file"],
    outside_workdir: "deny",
    tools: {
      read_file: {
        permission: "never",
        allowlist: ["/runs/1/**", "/projects/**"],
        denylist: ["**/.env"]
      }
    }
  })
  // Under "full" the policy itself would allow all of these, so a refusal can only come from the
  // settings.
  const as = (toolName: string, access: Access) =>
    decide(access, { toolName, settings, policy: "full" })
  // Outside "/work", and allowed all the same: the allow list is looked at before the folders. The
  // hidden folder tests that stars reach it.
  expect(as("read_file", read("/projects/a/.github/b.md"))).toBe("allowed")
  expect(as("read_file", read("/projects/a/.env"))).toBe("refused")
  // Inside the root, but "never" leaves only the allow list, which doesn't have it.
  expect(as("read_file", read("/work/a"))).toBe("refused")
  expect(as("write_file", write("/work/a"))).toBe("allowed")
  expect(as("write_file", write("/projects/a"))).toBe("refused")
  expect(as("run_command", command("ls"))).toBe("refused")
})

// `session` and `always` name what the grant of that length must cover besides the access it was
// offered for.
it.each<{ access: Access; session: readonly Access[]; always: readonly Access[] }>([
  {
    access: command("npm run build --fast"),
    session: [command("npm run build")],
    always: []
  },
  { access: command("rm -r build"), session: [], always: [] },
  { access: write("/work/a"), session: [write("/work/b/c")], always: [write("/work/b/c")] },
  { access: write("/etc/a"), session: [read("/etc/b")], always: [read("/etc/b")] },
  { access: read("/etc/a"), session: [read("/etc/b")], always: [read("/etc/b")] },
  { access: { kind: "call", input: { a: 1 } }, session: [{ kind: "call", input: {} }], always: [] },
  {
    access: { kind: "call", input: { a: 1 }, target: "https://a.test" },
    session: [{ kind: "call", input: {}, target: "https://a.test" }],
    always: [{ kind: "call", input: {}, target: "https://a.test" }]
  }
])("lets a grant for $access cover the same again and little more", (row) => {
  // No grant of any row may cover one of these.
  const others: readonly Access[] = [
    command("npm run build; rm -r x"),
    command("npm run builder"),
    command("rm -r build dist"),
    write("/worker/a"),
    write("/etc/../root/a"),
    { kind: "call", input: {}, target: "https://b.test" }
  ]
  const grants = offerGrants("tool", row.access, ["/work"])
  for (const until of ["session", "always"] as const) {
    const isCovered = (access: Access) => covers(grants[until], "tool", access)
    // Comparing lists instead of booleans makes a failure show the very accesses that are wrong.
    expect([row.access, ...row[until]].filter((access) => !isCovered(access))).toEqual([])
    expect(others.filter(isCovered)).toEqual([])
  }
})

it("lets a grant for a website hold for that tool there, and for nothing that is new each time", () => {
  const onSite: Access = { kind: "call", input: {}, target: "https://a.test" }
  const { always } = offerGrants("browser.press", onSite, [])
  expect(covers(always, "browser.press", onSite)).toBe(true)
  expect(covers(always, "browser.click", onSite)).toBe(false)
  expect(covers(always, "browser.press", { ...onSite, isNewEachTime: true })).toBe(false)
})
