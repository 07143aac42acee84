/*
 * Draws the palette in a browser page over made-up answers, with as many chats and sessions as the
 * caller asks for. The one entry is a function on the window, which can be called repeatedly with
 * different counts. Each call takes down what the last one drew, empties the query cache and sets
 * the answers before it renders, because the queries start as soon as components mount.
 */
import { createRoot } from "react-dom/client"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { RecentVisitsProvider, useListSessions } from "../../../coding/session-lists/index.ts"
import { aListChat } from "../../../parts/chat-lists/examples/aListChat.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleCodeAccess } from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { queryClient } from "../../../service/query/index.ts"
import { ExampleSessions, sessionsCalled } from "../../sidebar/examples/aSessionService.ts"
import { ExampleShell, place } from "../../sidebar/examples/ExampleSidebar.tsx"
import { CommandPalette } from "../CommandPalette.tsx"
import { commandPaletteState } from "../paletteState.ts"
import "../../../base/design-system/styles.css"

/**
 * Twelve words, so the three chosen for a title repeat after twelve titles and only the number
 * tells them apart: index 2 gives "sensor timetable letter 2", and index 14 gives "sensor
 * timetable letter 14".
 */
const words = "cold room sensor milk price letter harbour stall order label ferry timetable".split(
  " "
)

/** Three words and a number: all differ, and many hold what is typed. */
const makeTitles = (count: number): readonly string[] =>
  Array.from({ length: count }, (_, index) =>
    [index, index * 5 + 1, index * 7 + 3]
      .map((place) => words[place % words.length])
      .concat(String(index))
      .join(" ")
  )

/**
 * Each of these becomes a setting with the value true in the answer to "settings.get".
 */
const switches = ["chatTabEnabled", "codeTabEnabled", "workTabEnabled", "workAccessEnabled"]
/**
 * Does nothing before the first opening; after that it takes down the palette opened last.
 */
let close = () => {}

/** Opens the palette of somebody with so many chats, and as many sessions. */
function openPalette(count: number): void {
  // The old root has to be unmounted before the same element gets a new one.
  close()
  // Chats stay fresh for a minute in the cache. Without this, a second call with another count
  // would still show the chats of the first.
  queryClient.clear()
  const titles = makeTitles(count)
  const chats = titles.map((title, index) => aListChat({ id: `chat-${index}`, title }))
  // The answer for the latest chats holds all of them, whatever limit is asked for. The search in
  // messages finds nothing, so each chat found is found by its title.
  answerService({
    "user.session": () =>
      aSession({
        organization: { ...aSession().organization, featureFlags: { cmdk_omnibar: true } }
      }),
    "client.env": () => aClientEnv(),
    "chatWork.isMigrated": () => false,
    "settings.get": () => ({
      ...Object.fromEntries(switches.map((name) => [name, { value: true }])),
      appName: { value: null },
      customLogo: { value: null }
    }),
    "customEmoji.list": () => [],
    "agent.list": () => [],
    "chat.last": () => ({ items: chats }),
    "chat.search": () => []
  })
  place.setState({ pathname: "/code", queryString: "" })
  // The sessions have the same titles as the chats, so one search finds both. "shop" must be the
  // name that ListedSessions asks for.
  const sessions = new ExampleSessions([], sessionsCalled("shop", titles))
  const root = createRoot(document.getElementById("root")!)
  // A theme that stays light: subscribers are never called, and unsubscribing does nothing.
  const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
  root.render(
    <EnglishTexts>
      <SivoProvider themeStore={themeStore}>
        <ExampleShell>
          <ExampleCodeAccess service={sessions.service}>
            <RecentVisitsProvider>
              <ListedSessions />
              <CommandPalette />
            </RecentVisitsProvider>
          </ExampleCodeAccess>
        </ExampleShell>
      </SivoProvider>
    </EnglishTexts>
  )
  // The open state is kept outside the tree, so it can be set without waiting for the render
  // scheduled above.
  commandPaletteState.setOpen(true)
  close = () => {
    commandPaletteState.setOpen(false)
    root.unmount()
  }
}

/**
 * Draws nothing. It exists to call the hook below the providers, where openPalette itself could
 * not.
 */
function ListedSessions() {
  useListSessions("shop")
  return null
}

// A module's functions are not global, so this is what lets a console or a script call
// openPalette(1000).
Object.assign(window, { openPalette })
