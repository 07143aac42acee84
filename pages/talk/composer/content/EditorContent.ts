/**
 * What stands in the composer, flat and ready for JSON: drafts, prompts and forms keep it. Two text
 * runs stand side by side only where a folded pasted text is one of them.
 */
export type EditorContent = readonly EditorRun[]

export type EditorRun = TextRun | PastedRun | ChipRun

export interface TextRun {
  readonly type: "text"
  /** Markdown, or plain text where nothing in it is formatted. */
  readonly content: string
  readonly isPasted?: never
}

/** A long text that stands folded, exactly as it was pasted: nothing in it is markdown. */
export interface PastedRun {
  readonly type: "text"
  readonly content: string
  readonly isPasted: true
}

export interface ChipRun {
  readonly type: "slash"
  readonly content: SlashNodeAttrs
}

/** One chip: a skill, a library, a file and so on, chosen in the composer. "" stands for nothing. */
export interface SlashNodeAttrs {
  /** "inline-file" for a file that stands in the text, "text-tag" for everything else. */
  readonly slashType: string
  /** An id, a path or a key, by `subType`. Of a file its inline position id. */
  readonly selectedValue: string
  readonly selectedLabel: string
  readonly selectedDescription: string
  /** The kind of the chip: one of `CHIP_KINDS`, or a kind of another surface. */
  readonly subType: string
  /** An emoji. */
  readonly icon: string
  readonly iconUrl: string
  /** Names an icon component. */
  readonly componentName: string
  /** Of a skill. */
  readonly skillId: string
  /** Of a plugin. */
  readonly pluginName?: string
  /** Of a plugin that has one, as text. Sent messages do not carry it. */
  readonly pluginIcon?: string
}
