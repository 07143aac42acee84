import { isRecord, mergeConfig, type DiagramConfig } from "./DiagramConfig.ts"
import { parseYaml } from "./parseYaml.ts"
import type { PositionMap, SourceEdit } from "./SourceEdit.ts"

const directive = /%%\{\s*(\w+)\s*(?::([\s\S]*?))?\}%%/g

/** Takes `%%{init: {…}}%%` out of a text and into the configuration. Line breaks inside it stay. */
export function readDirectives(
  text: string,
  config: DiagramConfig,
  positions: PositionMap
): string {
  // None begins behind the last end, or each would be searched for one again.
  const end = text.lastIndexOf("}%%") + 3
  if (end < 3 || !text.includes("%%{")) return text
  const edits: SourceEdit[] = []
  const left = text
    .slice(0, end)
    .replace(directive, (found, name: string, body = "", at: number) => {
      if (name === "init" || name === "initialize") mergeConfig(config, readBody(body))
      if (name === "wrap") config["wrap"] = true
      const breaks = found.replace(/[^\n]/g, "")
      edits.push([at, at + found.length, breaks.length])
      return breaks
    })
  if (edits.length > 0) positions.push(edits)
  return left + text.slice(end)
}

/** Written as JSON, often with single quotes: YAML reads both. What it cannot read sets nothing. */
function readBody(body: string): DiagramConfig {
  try {
    const value: unknown = parseYaml(body)
    if (!isRecord(value)) return {}
    return isRecord(value["config"]) ? { ...value, ...value["config"] } : value
  } catch {
    return {}
  }
}
