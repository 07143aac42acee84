/*
 * Checks which announcement the selection picks, under a frozen clock and with two made-up
 * configs, then with the real list, and last the gating rules alone. The rows of the first table
 * state only what differs from the default: both configs, no marks, no further facts.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { UserMetadata } from "#shared/service/userMetadata.ts"
import { getActiveModal, type ModalSelection } from "./getActiveModal.ts"
import { isGatingSatisfied } from "./isGatingSatisfied.ts"
import type { ModalConfig, ModalGating } from "./ModalConfig.ts"

const hour = 3_600_000
const now = Date.UTC(2026, 2, 10, 12)
// The cases stand on exact milliseconds, so Date.now() in the tested code must equal the now that
// ago() counts from.
beforeEach(() => void vi.useFakeTimers({ now }))
afterEach(() => void vi.useRealTimers())

const ago = (ms: number): string => new Date(now - ms).toISOString()
const first: ModalConfig = { id: "first", domain: "news", property: "first" }
/**
 * Shares the domain of the first, so one marks object serves both.
 */
const second: ModalConfig = { ...first, id: "second", property: "second", cooldownHours: 24 }

const choose = (
  configs: readonly ModalConfig[],
  metadata: UserMetadata | undefined,
  more: Partial<ModalSelection> = {}
) =>
  getActiveModal(
    {
      metadata,
      featureFlags: {},
      settings: { codeTabEnabled: { value: false } } as ModalSelection["settings"],
      productType: "work",
      pathname: "/work",
      ...more
    },
    configs
  )?.config.id

// Seen 24 hours ago, the first leaves a gap of 86,400,000 ms, which exactly meets the cooldown of
// the second; one millisecond less and nothing is due. A mark that is no date still counts as seen
// but starts no cooldown. A later mark does not hold back the first, since no config stands before
// it.
it.each<{
  when: string
  configs?: readonly ModalConfig[]
  marks?: Readonly<Record<string, unknown>> | null
  more?: Partial<ModalSelection>
  chosen: string | undefined
}>([
  { when: "nothing was ever shown", chosen: "first" },
  { when: "there is nothing to tell", configs: [], chosen: undefined },
  { when: "the flags are not known yet", more: { featureFlags: undefined }, chosen: undefined },
  { when: "the user's notes have no such domain", marks: null, chosen: undefined },
  { when: "the first was seen long ago", marks: { first: ago(24 * hour) }, chosen: "second" },
  { when: "the first was seen just now", marks: { first: ago(24 * hour - 1) }, chosen: undefined },
  { when: "its mark is no date", marks: { first: true }, chosen: "second" },
  { when: "a later one was seen just now", marks: { second: ago(1) }, chosen: "first" },
  { when: "both were seen", marks: { first: ago(hour), second: "yes" }, chosen: undefined },
  {
    when: "only the second may be chosen",
    more: { modalIds: ["second" as never] },
    chosen: "second"
  },
  {
    when: "the first has expired",
    configs: [{ ...first, expiresAt: now }, second],
    chosen: "second"
  },
  {
    when: "the first is about chats",
    configs: [{ ...first, productTypes: ["chat"] }, second],
    chosen: "second"
  },
  {
    when: "the first belongs to another page",
    configs: [{ ...first, pathnames: ["/libraries"] }, second],
    chosen: "second"
  },
  {
    when: "the first needs a setting that is off",
    configs: [{ ...first, requiredSetting: "codeTabEnabled" }, second],
    chosen: "second"
  },
  {
    when: "the first needs a preference that is off",
    configs: [{ ...first, requiredUserPreference: "knowledgeEnabled" }, second],
    chosen: "second"
  },
  {
    when: "nobody knows whether the chats are merged",
    configs: [{ ...first, isMigrated: false }],
    more: { chatWorkUnificationMigrationStatusLoaded: false },
    chosen: undefined
  }
])("shows $chosen when $when", ({ configs = [first, second], marks = {}, more, chosen }) => {
  // Null for marks survives the default, which replaces only undefined, so the domain itself is
  // null in that row and neither config is eligible.
  expect(choose(configs, { news: marks }, more)).toBe(chosen)
})

it("tells of the merged product once it is merged, and never of the app inside the app", () => {
  // Empty settings suffice: the workTab entry fails on its product type before its setting is
  // read. The desktopApp entry fails because canDownloadDesktopApp defaults to false.
  const selection: ModalSelection = {
    metadata: { introductions: {} },
    featureFlags: {},
    settings: {} as ModalSelection["settings"],
    productType: "work",
    pathname: "/work"
  }
  expect(getActiveModal(selection)).toBeNull()
  const merged = getActiveModal({ ...selection, chatWorkUnificationMigrated: true })
  expect(merged?.config.id).toBe("chatWorkUnification")
})

// Without a value a flag must be exactly true, so 1 fails there, while allFeatureFlags takes
// anything truthy and 1 passes. An empty list of flags is not satisfied.
it.each<[ModalGating, boolean]>([
  [{ type: "none" }, true],
  [{ type: "featureFlag", featureFlag: "on" }, true],
  [{ type: "featureFlag", featureFlag: "one" }, false],
  [{ type: "featureFlag", featureFlag: "beta", value: "beta" }, true],
  [{ type: "featureFlag", featureFlag: "on", value: "beta" }, false],
  [{ type: "allFeatureFlags", featureFlags: [] }, false],
  [{ type: "allFeatureFlags", featureFlags: ["on", "one", "beta"] }, true],
  [{ type: "allFeatureFlags", featureFlags: ["on", "missing"] }, false],
  [{ type: "setting", settingName: "codeTabEnabled" }, false]
])("%j lets the user hear of it: %s", (gating, isSatisfied) => {
  const context = {
    featureFlags: { on: true, one: 1, beta: "beta" },
    settings: { codeTabEnabled: { value: false } } as ModalSelection["settings"]
  }
  expect(isGatingSatisfied({ gating }, context)).toBe(isSatisfied)
})
