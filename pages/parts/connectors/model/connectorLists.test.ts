/*
 * Pins down how connectors are grouped, split, sorted and searched, who may delete one, and which
 * permission a tool gets by default. The list cases reduce their results to names in order, so a
 * wrong order fails as well as a wrong member.
 */
import { expect, it } from "vitest"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { getDefaultToolPermission } from "#shared/records/connectors/toolPermission.ts"
import { aConnector, ready } from "../examples/aConnector.ts"
import { canDeleteConnector } from "./canDeleteConnector.ts"
import {
  categorizeConnectors,
  matchesConnectorSearch,
  partitionUnifiedConnectors,
  sortConnectors,
  sortIntegrations
} from "./connectorLists.ts"

const namesOf = (connectors: readonly Connector[]) => connectors.map(({ name }) => name).join(" ")

/**
 * With both flags set, the invalid credentials decide, not the connection.
 */
const expired = { isConnected: true, hasInvalidCredentials: true }

it("puts connectors under what they need", () => {
  const connectors = [
    aConnector({ name: "new" }),
    aConnector({ name: "expired" }, expired),
    aConnector({ name: "open" }, ready),
    aConnector({ name: "signed_in" }, { isConnected: true })
  ]
  const lists = categorizeConnectors(connectors, ({ computedInfo }) => computedInfo)
  // Object.entries keeps the order in which keys were added, so this fixes the order of the groups
  // too.
  expect(Object.entries(lists).map(([name, list]) => [name, namesOf(list)])).toEqual([
    ["needsAttention", "expired"],
    ["connected", "open signed_in"],
    ["notConnected", "new"]
  ])
})

it("keeps as the user's what has expired, and leaves out what somebody has switched off", () => {
  const connectors = [
    aConnector({ name: "new" }),
    aConnector({ name: "expired" }, expired),
    aConnector({ name: "off" }, ready),
    aConnector({ name: "forbidden" }, { ...ready, blockedBy: "admin" }),
    aConnector({ name: "wanted" })
  ]
  // Preferences are looked up by connector id, so the ids of these examples have to equal their
  // names.
  const preferences = {
    off: { isEnabled: false },
    forbidden: { isEnabled: true },
    wanted: { isEnabled: true },
    expired: { isEnabled: null }
  }
  const { installed, sharedWithYou } = partitionUnifiedConnectors(connectors, preferences)
  // A choice of false beats the working connection of "off", and an admin's block beats the choice
  // of true for "forbidden". The null of "expired" falls back on its connection, which still
  // counts.
  expect([namesOf(installed), namesOf(sharedWithYou)]).toEqual([
    "expired wanted",
    "new off forbidden"
  ])
})

it("sorts by name as the language does, and by date with the newest first", () => {
  const connectors = [
    aConnector({ name: "zebra" }),
    aConnector({ name: "epoch", created_at: "1970-01-01" }),
    aConnector({ name: "odd", created_at: "soon" }),
    aConnector({ name: "late", created_at: "2026-05-01" }),
    aConnector({ name: "a", title: "Östersund", created_at: "2026-01-01" })
  ]
  // The time of "epoch" is 0, which is a real date and must not pass for a missing one. "soon"
  // can't be parsed, so "odd" goes to the end.
  expect(namesOf(sortConnectors(connectors, "created_at", "en"))).toBe("late a epoch zebra odd")
  // Only "a" has a title, Östersund. English sorts Ö as a kind of O, before zebra; Swedish has it
  // as a letter after Z.
  expect(namesOf(sortConnectors(connectors, "name", "en"))).toBe("epoch late odd a zebra")
  expect(namesOf(sortConnectors(connectors, "name", "sv"))).toBe("epoch late odd zebra a")
})

it("offers first what a chat can use", () => {
  const connectors = [
    aConnector({ name: "blocked" }, { ...ready, blockedBy: "user" }),
    aConnector({ name: "new" }),
    aConnector({ name: "own" }, { ...ready, isCustomConnector: true }),
    aConnector({ name: "server" }, { ...ready, isMCPConnector: true }),
    aConnector({ name: "b", title: "éa" }, ready),
    aConnector({ name: "a", title: "EB" }, ready)
  ]
  // The ranks are 0 for "b" and "a", 1 for "server", 2 for "own", 4 for "new" and 8 for "blocked".
  // Within rank 0 the titles decide: "éa" comes before "EB", whatever their accent and case.
  expect(namesOf(sortIntegrations(connectors, "en"))).toBe("b a server own new blocked")
})

// A blank search finds everything; the others look in the German name, the raw name and the
// description. The search is one piece of text, not a set of words, so "post office" fails
// although "Hafenpost" contains "post".
it.each([
  ["  ", true],
  [" HAFEN", true],
  ["our_m", true],
  ["letters", true],
  ["post office", false]
])("finds by %j: %s", (search, isFound) => {
  const connector = aConnector({
    description: "Sends Letters",
    locale: { name: { de: "Hafenpost" } }
  })
  expect(matchesConnectorSearch(connector, search, "de")).toBe(isFound)
})

it("lets those delete a connector who answer for everybody that has it", () => {
  const everything = { isOwner: true, hasWorkspaceDeletePerm: true, hasOrgDeletePerm: true }
  const nothing = { isOwner: false, hasWorkspaceDeletePerm: false, hasOrgDeletePerm: false }
  // Grants one right at a time and keeps those that are enough by themselves.
  const rights = (visibility: Connector["visibility"]) =>
    (Object.keys(nothing) as (keyof typeof nothing)[]).filter((right) =>
      canDeleteConnector({ visibility, ...nothing, [right]: true })
    )
  expect(rights("PRIVATE")).toEqual(["isOwner"])
  expect(rights("WORKSPACE")).toEqual(["hasWorkspaceDeletePerm", "hasOrgDeletePerm"])
  expect(rights("ORG")).toEqual(["hasOrgDeletePerm"])
  expect(canDeleteConnector({ visibility: "GLOBAL", ...everything })).toBe(false)
})

// A read-only hint wins even over a destructive one. Otherwise a hint of being destructive or not
// idempotent leads to "ask", and so does a tool that says nothing.
it.each([
  [undefined, "ask"],
  [{ readOnlyHint: true, destructiveHint: true }, "allow"],
  [{ readOnlyHint: false }, "ask"],
  [{ destructiveHint: false }, "allow"],
  [{ destructiveHint: true, idempotentHint: true }, "ask"],
  [{ destructiveHint: false, idempotentHint: false }, "ask"],
  [{ idempotentHint: true }, "allow"]
])("a tool that says %j: %s", (annotations, permission) => {
  expect(getDefaultToolPermission(annotations)).toBe(permission)
})
