/*
 * Checks two decisions against tables: which address somebody is sent home to, and whether a
 * surface opens, redirects or answers not-found for one address. Both build their settings from a
 * list of switches that are off, so a row names just what differs from an organization with
 * everything on. The gate runs with the real home resolver and surface rules and a mocked
 * migration lookup, so its redirects home depend on those rules too.
 */
import { expect, it, vi } from "vitest"
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import type { Access, AppSettings } from "../../account/index.ts"
import { resolveHomeHref } from "./resolveHomeHref.ts"
import { resolveSurfaceGate } from "./resolveSurfaceGate.ts"

type Switch = "chatTabEnabled" | "codeTabEnabled" | "workTabEnabled" | "workAccessEnabled"

/** An organization with these switches off. */
function settingsWithout(...off: readonly Switch[]): AppSettings {
  const switches: readonly Switch[] = [
    "chatTabEnabled",
    "codeTabEnabled",
    "workTabEnabled",
    "workAccessEnabled"
  ]
  // Each switch becomes an object with a `value`: turning off `chatTabEnabled` gives it `{ value:
  // false }` and the other three `{ value: true }`. The cast is needed because nothing but these
  // four is filled in.
  return Object.fromEntries(
    switches.map((name) => [name, { value: !off.includes(name) }])
  ) as unknown as AppSettings
}

// With everything on, home is work; without work it is chat, then code. With all of them closed it
// is still /work. The addresses also check the query: `b` repeats for its two values and the
// undefined `c` disappears.
it.each<{ off: readonly Switch[]; servesChat?: boolean; migrated?: boolean; home: string }>([
  { off: [], home: "/work?a=1&b=x&b=y" },
  { off: ["workAccessEnabled"], home: "/chat?a=1&b=x&b=y" },
  { off: ["workTabEnabled"], migrated: true, home: "/work?a=1&b=x&b=y" },
  { off: ["workAccessEnabled", "chatTabEnabled"], home: "/code?a=1&b=x&b=y" },
  { off: ["workAccessEnabled"], servesChat: false, home: "/code?a=1&b=x&b=y" },
  {
    off: ["workAccessEnabled", "chatTabEnabled", "codeTabEnabled"],
    home: "/work?a=1&b=x&b=y"
  }
])("home without $off is $home", async ({ off, servesChat = true, migrated = false, home }) => {
  const href = await resolveHomeHref({
    settings: settingsWithout(...off),
    servesChat,
    isChatWorkMigrated: async () => migrated,
    searchParams: { a: "1", b: ["x", "y"], c: undefined }
  })
  expect(href).toBe(home)
})

// `leads` is an answer type or the address of a redirect. A closed surface sends its first page
// home but not a deeper one: with chat off, /chat?q=1 leads to /work?q=1 while /chat/a is
// not-found. In the last row home is /work, the very address asked for, so a redirect would lead
// back to itself.
it.each<{
  surface: ProductSurface
  href: string
  off?: readonly Switch[]
  migrated?: boolean | null
  hasBots?: boolean
  leads: string
}>([
  { surface: "bots", href: "/bots/a", hasBots: true, leads: "open" },
  { surface: "bots", href: "/bots", leads: "/work" },
  { surface: "bots", href: "/bots/a", leads: "not-found" },
  { surface: "work", href: "/work/a", leads: "open" },
  { surface: "chat", href: "/chat/a", migrated: null, leads: "open" },
  { surface: "chat", href: "/chat/a?b=c", migrated: true, leads: "/work/a?b=c" },
  { surface: "chat", href: "/incognito", migrated: true, leads: "/work/temporary-chat" },
  { surface: "chat", href: "/connections", migrated: true, leads: "open" },
  { surface: "chat", href: "/apps", migrated: true, leads: "open" },
  { surface: "chat", href: "/tasks/a", migrated: true, leads: "open" },
  { surface: "chat", href: "/chat", off: ["workAccessEnabled"], migrated: null, leads: "open" },
  { surface: "chat", href: "/chat?q=1", off: ["chatTabEnabled"], leads: "/work?q=1" },
  { surface: "chat", href: "/chat/a", off: ["chatTabEnabled"], leads: "not-found" },
  {
    surface: "chat",
    href: "/chat?context_restore=failed",
    migrated: true,
    leads: "/work?context_restore=failed"
  },
  { surface: "work", href: "/work", off: ["workAccessEnabled"], leads: "/chat" },
  { surface: "code", href: "/code/a/b", leads: "open" },
  { surface: "code", href: "/code", off: ["codeTabEnabled"], leads: "/work" },
  { surface: "code", href: "/code/a/b", off: ["codeTabEnabled"], leads: "not-found" },
  { surface: "code", href: "/code/inbox", off: ["codeTabEnabled"], leads: "not-found" },
  { surface: "code", href: "/code/inbox", off: ["codeTabEnabled"], hasBots: true, leads: "open" },
  {
    surface: "code",
    href: "/code",
    off: ["workAccessEnabled", "chatTabEnabled", "codeTabEnabled"],
    leads: "/work"
  },
  {
    surface: "work",
    href: "/work",
    off: ["workAccessEnabled", "chatTabEnabled", "codeTabEnabled"],
    leads: "not-found"
  }
])("$href without $off leads to $leads", async ({ surface, href, off = [], leads, ...row }) => {
  // Defaults replace only undefined, so a row's `migrated: null` reaches the gate as null and not
  // as false.
  const { migrated = false, hasBots = false } = row
  const isChatWorkMigrated = vi.fn(async () => migrated)
  const [pathname = "", search = ""] = href.split("?")
  // Bots are opened by this session flag and not by a setting, which is why `hasBots` stands apart
  // from `off`.
  const session = { organization: { featureFlags: { dadivud: hasBots } } }
  const access = {
    session,
    settings: settingsWithout(...off),
    servesChat: true
  } as unknown as Access
  const result = await resolveSurfaceGate(surface, {
    access,
    isChatWorkMigrated,
    location: { pathname, search }
  })
  expect(result.type === "redirect" ? result.href : result.type).toBe(leads)
  // For /code/inbox the gate may ask about bots and then about code, and both need the migration
  // answer, so the first one has to be reused. A shared page such as /apps opens without asking,
  // hence less than two and not exactly one.
  expect(isChatWorkMigrated.mock.calls.length).toBeLessThan(2)
})
