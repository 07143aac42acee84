/** Stands in a stored entry in the place of a file, which lies beside it. */
interface FileMark {
  readonly keptFileId: string
}

/** Gives the entry with marks, and the ids of its files. Each file that `known` has keeps its id. */
export function takeFilesOut(
  entry: unknown,
  known: ReadonlyMap<Blob, string>
): { readonly value: unknown; readonly files: ReadonlyMap<Blob, string> } {
  const files = new Map<Blob, string>()
  const value = replaceParts(entry, (part) => {
    if (!(part instanceof Blob)) return part
    const keptFileId = files.get(part) ?? known.get(part) ?? crypto.randomUUID()
    files.set(part, keptFileId)
    return { keptFileId } satisfies FileMark
  })
  return { value, files }
}

/** Gives the entry that `takeFilesOut` was given. */
export function putFilesBack(value: unknown, files: ReadonlyMap<Blob, string>): unknown {
  const byId = new Map(Array.from(files, ([file, id]) => [id, file]))
  return replaceParts(
    value,
    (part) => byId.get((part as Partial<FileMark>).keptFileId ?? "") ?? part
  )
}

/**
 * The same value as long as nothing in it is replaced. As in JSON, a field without a value is no field: a schema
 * may refuse one.
 */
function replaceParts(value: unknown, replace: (part: object) => object): unknown {
  if (typeof value !== "object" || value === null) return value
  const replaced = replace(value)
  if (replaced !== value) return replaced
  if (Array.isArray(value)) {
    const parts = value.map((part) => replaceParts(part, replace))
    return parts.every((part, index) => part === value[index]) ? value : parts
  }
  if (Object.getPrototypeOf(value) !== Object.prototype) return value
  const fields = Object.entries(value).map(
    ([name, part]) => [name, part, replaceParts(part, replace)] as const
  )
  return fields.every(([, part, other]) => part === other && part !== undefined)
    ? value
    : Object.fromEntries(
        fields.flatMap(([name, , other]) => (other === undefined ? [] : [[name, other]]))
      )
}
