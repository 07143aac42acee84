/*
 * Gathers the scenes in one ordered list and picks one by what somebody has written. `findScene`
 * tries the patterns from the top and returns the scene's name with what the pattern caught, which
 * becomes the memory its first step reads.
 */
import type { SceneMemory } from "../StoredBot.ts"
import { eachMorning } from "./eachMorning.ts"
import { findSomebody } from "./findSomebody.ts"
import { connectApp, proposeProject, savePlugin } from "./furtherAsks.ts"
import { handItOut } from "./handItOut.ts"
import { lookIntoFolder } from "./lookIntoFolder.ts"
import { putAway } from "./putAway.ts"
import type { Scene } from "./Scene.ts"
import { showMarket } from "./showMarket.ts"
import { signInToMarket } from "./signInToMarket.ts"
import { trouble } from "./trouble.ts"
import { changeDocument, writeReport } from "./writeReport.ts"
import { writeToFarmers } from "./writeToFarmers.ts"

/** The first one whose words are said begins. */
export const scenes: readonly Scene[] = [
  lookIntoFolder,
  putAway,
  writeToFarmers,
  signInToMarket,
  showMarket,
  handItOut,
  findSomebody,
  savePlugin,
  proposeProject,
  connectApp,
  writeReport,
  changeDocument,
  trouble,
  eachMorning
]

/** What a job or a message makes a bot do. */
export function findScene(
  text: string
): { readonly name: string; readonly memory: SceneMemory } | null {
  // A scene without `words` is passed over. The patterns must not carry the `g` flag: `exec` would
  // then remember its place and could miss the next text. Without named groups the memory is
  // empty.
  for (const { name, words } of scenes) {
    const found = words?.exec(text)
    if (found) return { name, memory: { ...found.groups } }
  }
  return null
}
