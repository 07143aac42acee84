/*
 * Checks `findBorderProblem` against a table of imports, each with the importing file, the source
 * as written and the expected complaint or null. The maps are made up here, so the real READMEs
 * can change without touching a case. The function works on paths as text, so none of the files
 * named has to exist. Loading the plugin still reads the real maps, which needs the repository's
 * root as working directory.
 */
import { expect, it } from "vitest"
import { findBorderProblem } from "./bordersPlugin.ts"

const maps = {
  pages: ["base/design-system", "talk/steps", "talk/thread", "places/chat", "places/code"],
  main: ["base/rpc", "desktop/shell"],
  shared: ["helpers/values", "records/chat", "service", "service/code", "desktop/rpc"],
  "engines/presentation": ["reading/text", "reading/deck", "drawing"],
  "stand-ins/cloud": ["chats", "replies"]
}

const chat = "pages/places/chat/ChatPage.tsx"
const steps = "pages/talk/steps/Step.tsx"
/**
 * Lies in a room with an inner map: `reading/text` comes before `reading/deck` and may be used,
 * `drawing` comes after and may not.
 */
const deck = "engines/presentation/reading/deck/readDeck.ts"

// Many rows come in pairs that differ in one thing, such as the same import from a step and from
// its test, which may look up. `pages/helpers/dates/toDay.ts` lies deep enough to count as a room
// and is missed in the map, while `pages/catalogues/en.ts` sits directly in an unlisted folder and
// belongs to no room.
it.each([
  { file: chat, source: "../../base/design-system/index.ts", problem: null },
  { file: chat, source: "./attachments/Chip.tsx", problem: null },
  { file: chat, source: "#engines/markdown/index.ts", problem: null },
  { file: chat, source: "#shared/records/chat/kinds.ts", problem: null },
  { file: "pages/start.tsx", source: "./places/chat/index.ts", problem: null },
  { file: chat, source: "react", problem: null },
  {
    file: chat,
    source: "../../base/design-system/Button.tsx",
    problem: "pages/places/chat uses pages/base/design-system past its door"
  },
  {
    file: chat,
    source: "#engines/markdown/scanBlock.ts",
    problem: "pages/places/chat uses engines/markdown past its door"
  },
  {
    file: steps,
    source: "../thread/index.ts",
    problem: "pages/talk/steps uses pages/talk/thread, which stands below it"
  },
  { file: "pages/talk/steps/Step.test.tsx", source: "../thread/index.ts", problem: null },
  {
    file: "pages/talk/steps/Step.test.tsx",
    source: "../thread/examples/aThread.ts",
    problem: null
  },
  {
    file: chat,
    source: "../code/index.ts",
    problem: "pages/places/chat uses pages/places/code, but a place uses no other place"
  },
  {
    file: chat,
    source: "../notes/index.ts",
    problem: "pages/places/notes has no line in the map of pages/README.md"
  },
  {
    file: chat,
    source: "../../helpers/dates/toDay.ts",
    problem: "pages/helpers/dates has no line in the map of pages/README.md"
  },
  { file: "pages/base/i18n/texts.ts", source: "../../catalogues/en.ts", problem: null },
  {
    file: "shared/records/chat/kinds.ts",
    source: "../../service/user.ts",
    problem: "shared/records/chat uses shared/service, which stands below it"
  },
  { file: "shared/service/code/session.ts", source: "../user.ts", problem: null },
  {
    file: "shared/desktop/rpc/index.ts",
    source: "../../helpers/values/isRecord.ts",
    problem: null
  },
  { file: "engines/presentation/index.ts", source: "../metafile/index.ts", problem: null },
  { file: "engines/spreadsheet/index.ts", source: "../office-files/index.ts", problem: null },
  { file: "engines/diagrams/index.ts", source: "../numbers/index.ts", problem: null },
  {
    file: "engines/markdown/parse.ts",
    source: "../metafile/index.ts",
    problem: "engines/markdown uses engines/metafile, but an engine uses no other"
  },
  {
    file: "engines/metafile/convert.ts",
    source: "../office-files/index.ts",
    problem: "engines/metafile uses engines/office-files, but an engine uses no other"
  },
  { file: deck, source: "../text/parseText.ts", problem: null },
  { file: "engines/presentation/index.ts", source: "./drawing/drawDeck.ts", problem: null },
  {
    file: deck,
    source: "../../drawing/drawDeck.ts",
    problem: "reading/deck uses drawing, which stands below it in the map of engines/presentation"
  },
  { file: deck.replace(".ts", ".test.ts"), source: "../../drawing/drawDeck.ts", problem: null },
  {
    file: deck,
    source: "../charts/parseChart.ts",
    problem: "engines/presentation/reading/charts/parseChart.ts has no line in the map"
  },
  { file: "stand-ins/cloud/start.ts", source: "./replies/Replies.ts", problem: null },
  { file: "stand-ins/cloud/replies/Replies.ts", source: "../chats/Chats.ts", problem: null },
  {
    file: "stand-ins/cloud/chats/Chats.ts",
    source: "../replies/Replies.ts",
    problem: "chats uses replies, which stands below it in the map of stand-ins/cloud/README.md"
  },
  {
    file: deck,
    source: "../../index.ts",
    problem: "engines/presentation/index.ts has no line in the map"
  }
])("$file importing $source: $problem", ({ file, source, problem }) => {
  const found = findBorderProblem(file, source, maps)
  // A row may give just the start of a message, which is cut to that length. Where null is
  // expected the length is undefined, nothing is cut, and an unexpected message fails in full.
  expect(found?.slice(0, problem?.length) ?? null).toBe(problem)
})
