/*
 * Feeds the written settings through a parser and the permission decision, and checks which paths
 * the agent may read or write. So the tests judge what the patterns do, not how they are spelled.
 */
import { parse } from "smol-toml"
import { expect, it } from "vitest"
import { decidePermission } from "../../../../stand-ins/agent-runtime/tools/permissions/decidePermission.ts"
import { ToolSettingsSchema } from "../../../../stand-ins/agent-runtime/tools/permissions/ToolSettings.ts"
import { sporleOskaConfig } from "./sporleOskaConfig.ts"

const oskaHome = "/home/ada/app/agents/1"
/**
 * Brackets, braces and spaces in the name show that the folder's own characters aren't taken for a
 * pattern.
 */
const workspace = `${oskaHome}/self-reviews/runs/a [1] {b,c}`

/** What the runtime makes of the agent's wish, even if it were trusted with everything. */
const decide = (kind: "read" | "write", path: string, directories: readonly string[] = []) => {
  const config = sporleOskaConfig({
    oskaHome,
    workspace,
    directories,
    userHomes: ["/home/ada", "/disk/ada"]
  })
  // With the full policy and no grants, a refusal can come only from the settings.
  return decidePermission({
    toolName: `${kind}_file`,
    access: { kind, path },
    policy: "full",
    settings: ToolSettingsSchema.parse(parse(config)),
    grants: [],
    roots: [workspace]
  }).type
}

it.each([
  `${workspace}/sessions/1.md`,
  `${oskaHome}/logs/session/unified/x/tool-results/y.txt`,
  "/srv/shop/src/cart.ts",
  "/srv/sl*sh/a.ts"
])("lets the agent read %s", (path) => {
  expect(decide("read", path, ["/srv/shop/", "/srv/shop", "/srv/sl*sh"])).toBe("allowed")
})

// The project folders given include two inside the home, one under each of its names, and a
// relative one; all three are dropped. The others test letter case, a folder whose name merely
// begins alike, and a star that must not match another letter.
it.each([
  `${oskaHome}/config.toml`,
  `${oskaHome}/self-reviews/runs.json`,
  "/home/ada/shop/notes.md",
  "/disk/ada/shop/notes.md",
  "/srv/shop/.ENV",
  "/srv/shop/deploy/Server.PEM",
  "/srv/shopping/a.ts",
  "/srv/slush/a.ts",
  "/etc/passwd"
])("keeps %s from the agent", (path) => {
  const directories = ["/srv/shop", "/srv/sl*sh", "/home/ada/shop", "/disk/ada/shop", "etc"]
  expect(decide("read", path, directories)).toBe("refused")
})

it("lets the agent write its report, and nothing else", () => {
  expect(decide("write", `${workspace}/report.json`)).toBe("allowed")
  expect(decide("write", `${workspace}/sessions.json`)).toBe("refused")
  expect(decide("write", "/srv/shop/report.json", ["/srv/shop"])).toBe("refused")
})
