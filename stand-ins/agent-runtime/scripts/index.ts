import { aLongDay } from "./aLongDay.ts"
import { askAServer } from "./askAServer.ts"
import { cleanTheBuildFolder } from "./cleanTheBuildFolder.ts"
import { fillInTheForm } from "./fillInTheForm.ts"
import { fixTheFailingTest } from "./fixTheFailingTest.ts"
import { hasAnythingChanged } from "./hasAnythingChanged.ts"
import { lookAround } from "./lookAround.ts"
import { openBesideMe } from "./openBesideMe.ts"
import { printALot } from "./printALot.ts"
import { renameEverywhere } from "./renameEverywhere.ts"
import { reviewSessions } from "./reviewSessions.ts"
import { reviewWithHelpers } from "./reviewWithHelpers.ts"
import type { Script } from "./Script.ts"
import { startASession } from "./startASession.ts"
import { startTheDevServer } from "./startTheDevServer.ts"
import { trouble } from "./trouble.ts"
import { waitForAFile } from "./waitForAFile.ts"
import { whatHaveIOpen } from "./whatHaveIOpen.ts"
import { whichDatabase } from "./whichDatabase.ts"
import { writeDownWhatIsThere } from "./writeDownWhatIsThere.ts"

const scripts: readonly Script[] = [
  // Its prompt is long, and has words for others.
  reviewSessions,
  // What follows in its prompt is for somebody else.
  startASession,
  writeDownWhatIsThere,
  fixTheFailingTest,
  renameEverywhere,
  fillInTheForm,
  startTheDevServer,
  reviewWithHelpers,
  cleanTheBuildFolder,
  whichDatabase,
  whatHaveIOpen,
  openBesideMe,
  printALot,
  aLongDay,
  waitForAFile,
  hasAnythingChanged,
  trouble,
  askAServer
]

/** The first one that the prompt has words for. Any other prompt gets an honest look at the folder. */
export const chooseScript = (prompt: string): Script =>
  scripts.find(({ words }) => words.test(prompt)) ?? lookAround
