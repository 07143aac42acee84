/** What a source sets about its drawing. It comes from outside: readers check each value. */
export interface DiagramConfig {
  [key: string]: unknown
}

export const isRecord = (value: unknown): value is DiagramConfig =>
  typeof value === "object" && value !== null && !Array.isArray(value)

/** Records combine key by key, everything else is replaced. Keys that a record inherits stay as they are. */
export function mergeConfig(config: DiagramConfig, changes: DiagramConfig): void {
  for (const [key, value] of Object.entries(changes)) {
    if (key === "__proto__") continue
    const current = Object.hasOwn(config, key) ? config[key] : undefined
    if (isRecord(value)) {
      const merged: DiagramConfig = isRecord(current) ? { ...current } : {}
      mergeConfig(merged, value)
      config[key] = merged
    } else {
      config[key] = value
    }
  }
}

/** The settings of one kind of diagram. */
export function readSettings(config: DiagramConfig, kind: string): DiagramConfig {
  const settings = Object.hasOwn(config, kind) ? config[kind] : undefined
  return isRecord(settings) ? settings : {}
}
