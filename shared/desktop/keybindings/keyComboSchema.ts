import { Schema } from "effect"
import { z } from "zod"
import { ShortcutBindingSchema, type SivoKeyCombo } from "./keyCombo.ts"

/** Checks key combinations that come from outside, for code that reads with zod. */
export const sivoKeyComboSchema = z.custom<SivoKeyCombo>(Schema.is(ShortcutBindingSchema))
