interface ImportMeta {
  /** Files by their paths, at most as Vite finds them while it builds. */
  glob(
    patterns: readonly string[],
    options: { query: "?url"; import: "default"; eager: true; exhaustive: true }
  ): Readonly<Record<string, string>>
}
