import { apps } from "./apps.ts"
import { blocked } from "./blocked.ts"
import { canvases } from "./canvases.ts"
import { cheeseBox } from "./cheeseBox.ts"
import { coldRoom } from "./coldRoom.ts"
import { connectors } from "./connectors.ts"
import { diagrams } from "./diagrams.ts"
import { everyday } from "./everyday.ts"
import { gettingStarted } from "./gettingStarted.ts"
import { hostile } from "./hostile.ts"
import { knowledge } from "./knowledge.ts"
import { labelText } from "./labelText.ts"
import { languages } from "./languages.ts"
import { longCode } from "./longCode.ts"
import { marketDay } from "./marketDay.ts"
import { marketPage } from "./marketPage.ts"
import { memories } from "./memories.ts"
import { openDay } from "./openDay.ts"
import { pictures } from "./pictures.ts"
import { priceList } from "./priceList.ts"
import { reminders } from "./reminders.ts"
import type { Scene } from "./Scene.ts"
import { sharedFolders } from "./sharedFolders.ts"
import { skills } from "./skills.ts"
import { sources } from "./sources.ts"
import { storagePlans } from "./storagePlans.ts"
import { tideTable } from "./tideTable.ts"
import { workflows } from "./workflows.ts"

/** The first whose words are in the question answers it. */
export const scenes: readonly Scene[] = [
  sharedFolders,
  canvases,
  knowledge,
  memories,
  coldRoom,
  storagePlans,
  reminders,
  marketPage,
  openDay,
  skills,
  connectors,
  tideTable,
  priceList,
  workflows,
  cheeseBox,
  sources,
  marketDay,
  apps,
  diagrams,
  pictures,
  labelText,
  longCode,
  hostile,
  blocked,
  languages,
  gettingStarted,
  everyday
]
