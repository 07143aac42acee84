/*
 * Draws the sign, a title and a row for each of four surfaces, and marks the row that the
 * address's path belongs to. The rows are plain list items, not links. Texts come straight from
 * the English file, without the translation hook.
 */
import texts from "#shared/shell/en.json"
import { matchSurfaceHref } from "#shared/navigation/index.ts"
import { IconBot, IconChatBubble, IconCode, IconSuitcase } from "../design-system/index.ts"
import { OskaSign } from "./OskaSign.tsx"

/**
 * The order here is the order on the page. `as const` keeps the names literal, so that each can
 * index `texts.startPage`; a new surface needs a `name` and an `about` there.
 */
const surfaces = [
  { surface: "chat", Icon: IconChatBubble },
  { surface: "work", Icon: IconSuitcase },
  { surface: "code", Icon: IconCode },
  { surface: "bots", Icon: IconBot }
] as const

export interface StartPageProps {
  /** The address's path: a link may have named one of the surfaces. */
  readonly path: string
}

/** What the window shows first: what the app is for, and where a link has led. */
export function StartPage({ path }: StartPageProps) {
  // Compared with each row's `surface`: for "code" the third row gets `aria-current`, on which its
  // brighter colours hang. A result that equals none of the four leaves every row unmarked.
  const current = matchSurfaceHref(path)
  return (
    <div className="bg-cover">
      <main
        data-theme="dark"
        className="relative flex min-h-dvh flex-col overflow-hidden px-18 pt-10 pb-14 max-md:px-8"
      >
        <OskaSign className="absolute -end-40 -top-60 size-200 opacity-5" />
        <div className="voice-page flex items-center gap-2.5 text-title-md font-strong">
          <OskaSign className="size-6.5" />
          Oska
        </div>
        <h1 className="mt-auto mb-12 text-display text-balance">{texts.startPage.title}</h1>
        <ul className="max-w-140 border-t border-current/15">
          {surfaces.map(({ surface, Icon }) => (
            <li
              key={surface}
              aria-current={surface === current ? "page" : undefined}
              className="group flex h-11 items-center border-b border-current/15 text-read-sm"
            >
              <Icon size={20} className="me-3" />
              <span className="w-22 font-strong group-aria-[current]:text-brand">
                {texts.startPage[surface].name}
              </span>
              <span className="text-muted group-aria-[current]:text-default">
                {texts.startPage[surface].about}
              </span>
            </li>
          ))}
        </ul>
      </main>
    </div>
  )
}
