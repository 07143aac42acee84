/*
 * Reads and writes the dictation choices in the settings store. Nothing is cached: `get` asks the
 * store each time, so it sees what a setter has just written. Stored values are checked against a
 * schema on the way out, and a default takes the place of what is missing or doesn't fit.
 */
import { z } from "zod"
import type { SettingsStore } from "../../base/settings/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"

const IS_ON_KEY = "dictationIsOn"
const ALWAYS_SHOW_BUTTON_KEY = "dictationAlwaysShowButton"
const MICROPHONE_KEY = "dictationMicrophone"

const log = getLogger("dictation")

/** What people have chosen on this computer. */
export interface DictationPreferences {
  readonly isOn: boolean
  readonly alwaysShowButton: boolean
  /** Null: the overlay chooses by itself. */
  readonly microphoneId: string | null
}

export class StoredPreferences {
  readonly #settings: Pick<SettingsStore, "getSetting" | "setSetting" | "deleteSetting">

  constructor(settings: Pick<SettingsStore, "getSetting" | "setSetting" | "deleteSetting">) {
    this.#settings = settings
  }

  get(): DictationPreferences {
    return {
      isOn: this.#read(IS_ON_KEY, z.boolean(), true),
      alwaysShowButton: this.#read(ALWAYS_SHOW_BUTTON_KEY, z.boolean(), false),
      microphoneId: this.#read(MICROPHONE_KEY, z.string().nullable(), null)
    }
  }

  setOn(isOn: boolean): void {
    this.#settings.setSetting(IS_ON_KEY, isOn)
  }

  setAlwaysShowButton(isShown: boolean): void {
    this.#settings.setSetting(ALWAYS_SHOW_BUTTON_KEY, isShown)
  }

  setMicrophone(id: string | null): void {
    // No choice is stored as no entry, which `get` turns back into null.
    if (id === null) this.#settings.deleteSetting(MICROPHONE_KEY)
    else this.#settings.setSetting(MICROPHONE_KEY, id)
  }

  /**
   * A value of the wrong type, such as "yes" for `dictationIsOn`, is logged and read as the
   * default. It stays in the store until it is set again.
   */
  #read<Value>(key: string, schema: z.ZodType<Value>, otherwise: Value): Value {
    const stored = this.#settings.getSetting(key)
    if (stored === undefined) return otherwise
    const { data, error } = schema.safeParse(stored)
    if (!error) return data
    log.warn("Dictation preference unreadable", { key, cause: error })
    return otherwise
  }
}
