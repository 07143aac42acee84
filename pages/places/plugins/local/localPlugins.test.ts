/*
 * Checks the rules behind the local plugins without rendering anything: where a plugin counts as
 * on, how rows are ordered, what a switch shows, which address a page has, what gets tracked and
 * how a progress ring moves. The cases start from aLocalPlugin, whose defaults are a plugin named
 * “harbour” that is on and belongs to no project, and state only the fields that matter to them.
 */
import { afterEach, expect, it, vi } from "vitest"
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import {
  isLocalPluginOnInProject,
  localPluginKey,
  localPluginsOnInProject
} from "../../../parts/plugins/index.ts"
import { aLocalPlugin, aPluginConnector } from "./examples/aLocalPlugin.ts"
import { getShownEnabled } from "./model/getShownEnabled.ts"
import { getTryPrompt } from "./model/getTryPrompt.ts"
import { localPluginConnections } from "./model/localPluginConnections.ts"
import { localPluginHref } from "./model/localPluginHref.ts"
import { keepLocalPluginOrder } from "./model/localPluginOrder.ts"
import {
  getPluginCatalogViewedProperties,
  getPluginConnectorProperties
} from "./model/pluginEventProperties.ts"
import { ESTIMATE_CEILING, estimatedRingPercent } from "./ring/estimatedRingPercent.ts"
import { getShownProgress } from "./ring/getShownProgress.ts"
import { MAX_PENDING_MS, ringStart } from "./ring/ringStart.ts"

// One test below fakes the clock. Restoring it here works even when that test fails halfway.
afterEach(() => {
  vi.useRealTimers()
})

const inProject = { projectId: "p", collidesWith: [] }

// An exception for the project outweighs the general switch: off everywhere but “on” in “p” gives
// true. It does not outweigh a collision there, and one whose effective is null does not turn the
// plugin on. An exception for “q” changes nothing for “p”.
it.each<{ when: string; fields: Partial<LocalPlugin>; isOn: boolean }>([
  { when: "it is on everywhere", fields: {}, isOn: true },
  { when: "it is off everywhere", fields: { enabled: false }, isOn: false },
  { when: "the host leaves it out", fields: { effective: "blocked" }, isOn: false },
  {
    when: "its package is still coming",
    fields: { effective: "on", package: { status: "installing", progress: null } },
    isOn: false
  },
  {
    when: "it is on in this project only",
    fields: { enabled: false, exceptions: [{ ...inProject, effective: "on" }] },
    isOn: true
  },
  {
    when: "it is on in this project and collides there",
    fields: { exceptions: [{ ...inProject, effective: "on", collidesWith: ["mail"] }] },
    isOn: false
  },
  {
    when: "an exception does not say what it comes to",
    fields: { enabled: false, exceptions: [{ ...inProject, effective: null }] },
    isOn: false
  },
  {
    when: "the exception is for another project",
    fields: { exceptions: [{ ...inProject, projectId: "q", effective: "off" }] },
    isOn: true
  }
])("in a project, when $when: $isOn", ({ fields, isOn }) => {
  expect(isLocalPluginOnInProject(aLocalPlugin(fields), "p")).toBe(isOn)
})

it("gives a project each name once, its own plugin before that of the machine", () => {
  const plugins = [
    aLocalPlugin({ displayName: "  " }),
    aLocalPlugin({ projectId: "q", directoryPath: "/q" }),
    aLocalPlugin({ name: "mail", displayName: "Mail here", projectId: "p", directoryPath: "/p" }),
    aLocalPlugin({ name: "mail", displayName: "Mail" }),
    aLocalPlugin({ name: "log", enabled: false })
  ]
  // The first comes out under its name because its title is blank. The plugin of “q” belongs to
  // another project, “Mail” yields to the project's own plugin of the same name, and “log” is off.
  expect(localPluginsOnInProject(plugins, "p").map(({ displayName }) => displayName)).toEqual([
    "harbour",
    "Mail here"
  ])
})

// A slash in a name has to become %2F, or it would split the path into one more segment. The
// folder goes into the query, where an unescaped & would begin another parameter.
it.each([
  { fields: { name: "a/b" }, href: "/code/plugins/local/a%2Fb" },
  { fields: { projectId: "p 1" }, href: "/code/plugins/local/project/p%201/harbour" },
  {
    fields: { projectId: "p", directoryPath: "/home/n&m" },
    href: "/code/plugins/local/project/p/harbour?checkout=%2Fhome%2Fn%26m"
  }
])("has its page at $href", ({ fields, href }) => {
  expect(localPluginHref(aLocalPlugin(fields))).toBe(href)
})

/**
 * The empty displayName leaves the name to be sorted by.
 */
const plugin = (name: string, enabled: boolean) => aLocalPlugin({ name, displayName: "", enabled })
const namesOf = (plugins: readonly LocalPlugin[]) => plugins.map(({ name }) => name).join(" ")

it("lists what is on first, and then keeps the rows where they are", () => {
  const first = keepLocalPluginOrder(
    [plugin("c", false), plugin("b", true), plugin("a", true)],
    null
  )
  expect(namesOf(first)).toBe("a b c")
  // Since the first listing, “a” went off and “c” went on. By status alone this would be b c d 0
  // a. The remembered places 0, 1 and 2 bring back a b c, and both new plugins share place 3,
  // where the stable sort keeps “d”, which is on, before “0”.
  const later = [plugin("a", false), plugin("b", true), plugin("c", true)]
  const added = [plugin("0", false), plugin("d", true)]
  expect(namesOf(keepLocalPluginOrder([...added, ...later], first.map(localPluginKey)))).toBe(
    "a b c d 0"
  )
})

it("shows a switch as it was last put, also of a plugin whose name is there twice", () => {
  const ofProject = aLocalPlugin({ projectId: "p", directoryPath: "/p" })
  const toggles = [
    { ...ofProject, enabled: true },
    { ...ofProject, enabled: false }
  ]
  // Both changes carry the same key, so the later one wins. The plugin below has the same name but
  // no project, hence another key, and falls back to its own enabled.
  expect(getShownEnabled(ofProject, toggles)).toBe(false)
  expect(getShownEnabled(aLocalPlugin(), toggles)).toBe(true)
})

it("has a page in Connections only for what the account's catalogue has", () => {
  const connectors = [
    aPluginConnector(),
    aPluginConnector({ id: "port", displayName: null, connectorId: null, status: "unknown" })
  ]
  const explained = { matchedBy: null, reason: null, candidates: [] }
  // Icons are looked up by connectorId, “harbour_mail”, and not by the id “mail” that the plugin
  // uses.
  const icons = new Map([["harbour_mail", "https://harbour.example/mail.svg"]])
  expect(localPluginConnections({ connectors }, icons)).toEqual([
    {
      ...explained,
      id: "mail",
      status: "needs_connection",
      connector: {
        name: "harbour_mail",
        displayName: "Harbour mail",
        iconUrl: "https://harbour.example/mail.svg"
      }
    },
    { ...explained, id: "port", status: "unknown", connector: null }
  ])
})

it("tells how many plugins wait for a connection, and names a single one", () => {
  const one = aLocalPlugin({ connectors: [aPluginConnector()] })
  const two = aLocalPlugin({
    enabled: false,
    connectors: [aPluginConnector(), aPluginConnector({ id: "port" })]
  })
  // The plugin that is off is missing from the enabled count, yet still counts among those to
  // connect.
  expect(getPluginCatalogViewedProperties([one, two, aLocalPlugin()])).toMatchObject({
    is_connector_status_known: true,
    plugin_count: 3,
    enabled_plugin_count: 2,
    plugin_to_connect_count: 2
  })
  expect(
    [one, two].map((plugin) => {
      // An id is given only when a single connector waits; with two, naming one would mislead, so
      // it is null and the count tells the rest.
      const { connector_id, connector_to_connect_count } = getPluginConnectorProperties(plugin)
      return [connector_id, connector_to_connect_count]
    })
  ).toEqual([
    ["mail", 1],
    [null, 2]
  ])
})

// A starter text in the reader's language is taken as written. French has none here, so a fallback
// steps in, and submit picks which of the two. The line break in the title becomes a space.
it.each([
  { locale: "de", submit: true, prompt: "Zeig mir die Liegeplätze" },
  { locale: "fr", submit: true, prompt: "submit_prompt: Harbour office" },
  { locale: "fr", submit: false, prompt: "prompt: Harbour office" }
])("begins a trial in $locale with “$prompt”", ({ locale, submit, prompt }) => {
  const plugin = aLocalPlugin({
    displayName: "Harbour\noffice",
    starterPrompt: { text: { de: "Zeig mir die Liegeplätze" }, submit }
  })
  expect(getTryPrompt(plugin, { locale, getFallback: (key, { name }) => `${key}: ${name}` })).toBe(
    prompt
  )
})

// Progress is cut down to tenths, so 0.456 gives 0.4 and not 0.5. The exception is the very end:
// 0.994 still shows 0.9, while 0.995 counts as complete.
it.each([
  [0.456, 0.4],
  [0.994, 0.9],
  [0.995, 1],
  [1, 1]
])("shows a download of %f as %f", (progress, shown) => {
  expect(getShownProgress(progress)).toBe(shown)
})

/**
 * With progress null, the estimate has nothing but the elapsed time to go by.
 */
const percentAfter = (elapsedMs: number) =>
  estimatedRingPercent({ kind: "downloading", progress: null, elapsedMs })

it("guesses on from where the ring began, and never says that it is done", () => {
  expect(percentAfter(0)).toBe(0)
  expect(percentAfter(5000)).toBeLessThan(percentAfter(10_000))
  // Even after the longest wait the estimate stops at its ceiling.
  expect(percentAfter(MAX_PENDING_MS)).toBe(ESTIMATE_CEILING)
})

it("begins a ring anew for another step, and after a long time", () => {
  vi.useFakeTimers({ now: 0 })
  // Starts are remembered between calls, by plugin and step. One millisecond before the limit the
  // same step keeps its start, while another step begins at the current time.
  const begin = ringStart("mail", "downloading")
  vi.setSystemTime(MAX_PENDING_MS - 1)
  expect(ringStart("mail", "downloading")).toBe(begin)
  expect(ringStart("mail", "installing")).toBe(MAX_PENDING_MS - 1)
  // The installing step began at MAX_PENDING_MS - 1, more than the limit ago, so its start is
  // replaced by the present time.
  vi.setSystemTime(3 * MAX_PENDING_MS)
  expect(ringStart("mail", "installing")).toBe(3 * MAX_PENDING_MS)
})
