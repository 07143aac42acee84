import { Effect, Schema } from "effect"

/** In pixels. */
export const terminalFontSizes = { usual: 13, smallest: 8, largest: 32 }
/** In lines that can be scrolled back to. */
export const terminalScrollback = { usual: 10_000, smallest: 0, largest: 100_000 }

const within = ({ usual, smallest, largest }: typeof terminalFontSizes, title: string) =>
  Schema.Int.check(Schema.isBetween({ minimum: smallest, maximum: largest }))
    .annotate({ title })
    .pipe(Schema.withDecodingDefaultKey(Effect.succeed(usual)))

/** The settings of the terminal, as they are stored. Titles are keys of the terminal's own texts. */
export const terminalSettingsCodec = Schema.StructWithRest(
  Schema.Struct({
    fontSize: within(terminalFontSizes, "font_size_title"),
    scrollback: within(terminalScrollback, "scrollback_title"),
    /** Empty: the user's own. */
    shell: Schema.String.annotate({
      title: "shell_title",
      description: "shell_description"
    }).pipe(Schema.withDecodingDefaultKey(Effect.succeed(""))),
    /**
     * Colours by the emulator's names, and "palette": the sixteen of the shell in their order, parted by
     * commas. What is missing comes from the app's theme.
     */
    theme: Schema.Record(Schema.String, Schema.String).pipe(
      Schema.withDecodingDefaultKey(Effect.succeed({}))
    )
  }),
  [Schema.Record(Schema.String, Schema.Unknown)]
).annotate({ title: "settings_title" })
