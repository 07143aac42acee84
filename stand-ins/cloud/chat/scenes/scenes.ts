import { blocked } from "./blocked.ts"
import { coldRoom } from "./coldRoom.ts"
import { everyday } from "./everyday.ts"
import { hostile } from "./hostile.ts"
import { labelText } from "./labelText.ts"
import { languages } from "./languages.ts"
import { longCode } from "./longCode.ts"
import { openDay } from "./openDay.ts"
import { pictures } from "./pictures.ts"
import { reminders } from "./reminders.ts"
import type { Scene } from "./Scene.ts"
import { sources } from "./sources.ts"
import { storagePlans } from "./storagePlans.ts"

/** The first whose words are in the question answers it. */
export const scenes: readonly Scene[] = [
  coldRoom,
  storagePlans,
  reminders,
  openDay,
  pictures,
  labelText,
  longCode,
  hostile,
  blocked,
  sources,
  languages,
  everyday
]
