/*
 * Exercises the read scope from the choice of readable folders to the refusals that a shell call
 * collects. Refusals live in the call that `runShellCall` puts around its callback, so the tests
 * that record or list them do it in there; outside a call nothing is recorded and the list is
 * empty.
 */
import { expect, it } from "vitest"
import { READ_SCOPES } from "#shared/desktop/files-layer/readScopes.ts"
import { createReadScopeCheck } from "./createReadScopeCheck.ts"
import { listReadableFolders } from "./listReadableFolders.ts"
import {
  listReadScopeRefusals,
  MAX_RECORDED_READ_SCOPE_REFUSALS,
  recordReadScopeRefusal,
  runAsCommand,
  runShellCall
} from "./shellCall.ts"

it.each([
  { readScope: READ_SCOPES.wholeComputer, folders: ["/"] },
  { readScope: READ_SCOPES.homeAndAuthorizedFolders, folders: ["/home/ann", "/data/work"] },
  { readScope: READ_SCOPES.authorizedFolders, folders: ["/data/work"] },
  { readScope: undefined, folders: ["/data/work"] }
])("opens $folders to the scope $readScope", ({ readScope, folders }) => {
  // "/" has no segments and "" is not absolute, so neither passes the filter. Only the scope for
  // the whole computer yields "/", and it returns before it looks at this list.
  const authorizedFolders = ["/", "", "/data/work"]
  expect(listReadableFolders({ readScope, homeFolder: "/home/ann", authorizedFolders })).toEqual(
    folders
  )
})

/**
 * Makes a new map each time, so refusals of one test can't show up in another.
 */
const aCall = () => ({ refusals: new Map(), command: "", cwd: "/local-mount" })

it("tells at the end of a call which folders it may read", () => {
  const check = createReadScopeCheck({
    readScope: READ_SCOPES.authorizedFolders,
    homeFolder: "/home/ann",
    diskRoot: "/",
    foldingIn: () => undefined
  })
  check.setAuthorizedFolders(["/data/work"])
  // Names are compared whole, so "/data/workshop" is not in "/data/work". "/data" only leads
  // there, which makes it visible but not readable.
  expect(["/data/work/a.txt", "/data/workshop", "/data"].map(check.isReadable)).toEqual([
    true,
    false,
    false
  ])
  runShellCall(aCall(), () => {
    expect(check.endNote()).toBeNull()
    // Building the error also records the refusal, which is why the same check has an end note
    // right after it.
    expect(check.refusalOf("/etc/hosts", false).message).toMatch(/^\/local-mount\/etc\/hosts: /)
    expect(check.endNote()).toContain("reads only in `/local-mount/data/work`.")
  })
  // A new scope keeps the folders authorized before and adds the home folder to them.
  check.setReadScope(READ_SCOPES.homeAndAuthorizedFolders)
  expect(["/data/work/a.txt", "/home/ann/b.txt"].map(check.isReadable)).toEqual([true, true])
})

it("keeps for each refused path how the command named it", () => {
  runShellCall(aCall(), () => {
    const command = { command: "cat", cwd: "/local-mount/data" }
    runAsCommand(command, () => {
      recordReadScopeRefusal({ path: "/local-mount/etc/hosts", isListing: true })
    })
    // Back in the outer call the working folder is "/local-mount", which adds the spelling
    // "etc/hosts" to the "../etc/hosts" seen from "/local-mount/data". The command and the listing
    // stay as first recorded.
    recordReadScopeRefusal({ path: "/local-mount/etc/hosts", isListing: false })
    expect(listReadScopeRefusals()).toMatchObject([
      {
        path: "/local-mount/etc/hosts",
        command: "cat",
        isListing: true,
        askedAs: new Set(["/local-mount/etc/hosts", "../etc/hosts", "etc/hosts"])
      }
    ])
  })
})

it("takes no note of more paths than anybody reads, but goes on with those it knows", () => {
  runShellCall(aCall(), () => {
    // Runs 101 times for a limit of 100, so the last new path is turned away.
    for (let index = 0; index <= MAX_RECORDED_READ_SCOPE_REFUSALS; index++) {
      recordReadScopeRefusal({ path: `/local-mount/${index}`, isListing: false })
    }
    // A known path is updated even when the map is full, and keeps its place at the front.
    recordReadScopeRefusal({ path: "/local-mount/0", isListing: true })
    expect(listReadScopeRefusals()).toHaveLength(MAX_RECORDED_READ_SCOPE_REFUSALS)
    expect(listReadScopeRefusals()[0]?.isListing).toBe(true)
  })
})
