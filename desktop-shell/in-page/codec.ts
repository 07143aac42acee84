/**
 * Structured values as one message: JSON text, and behind it the bytes of buffers where there are
 * any. It carries what a MessagePort carries, except files, pictures and shared memory. What JSON
 * lacks is written as a record with the key "$". Page and main process run the same code.
 */
export type Packed = string | Uint8Array<ArrayBuffer>

/** Whoever walks a value recursively must not run out of stack, so deeper ones are refused. */
const maxDepth = 500

/**
 * The names a message may ask for. A Node Buffer reports itself as Uint8Array and so arrives as
 * one.
 */
const viewTypes: Readonly<Record<string, new (buffer: ArrayBuffer) => ArrayBufferView>> = {
  Uint8Array,
  Int8Array,
  Uint8ClampedArray,
  Uint16Array,
  Int16Array,
  Uint32Array,
  Int32Array,
  Float32Array,
  Float64Array,
  BigInt64Array,
  BigUint64Array,
  DataView
}

/**
 * Counted in bytes from the end of the JSON text, across all parts in the order they were written.
 */
type Place = readonly [start: number, length: number]

export function pack(value: unknown): Packed {
  const writer = new Writer()
  // Has to come before the look at the parts, which writing fills.
  const text = JSON.stringify(writer.write(value))
  return writer.parts.length === 0 ? text : joinParts(text, writer.parts)
}

/** The same as bytes, for who sends it more than once: a text is turned into bytes at each sending. */
export function packBytes(value: unknown): Uint8Array<ArrayBuffer> {
  const packed = pack(value)
  return typeof packed === "string" ? joinParts(packed, []) : packed
}

/** Throws on anything that `pack` would not write. */
export function unpack(packed: Packed): unknown {
  // Without bytes behind the text, a place with a length above 0 is refused.
  if (typeof packed === "string") return new Reader(noBytes).read(JSON.parse(packed))
  // The message may be a view into a larger buffer, so its offset has to be passed on.
  const header = new DataView(packed.buffer, packed.byteOffset, packed.byteLength)
  const textEnd = 4 + header.getUint32(0, true)
  const text = new TextDecoder().decode(packed.subarray(4, textEnd))
  return new Reader(packed.subarray(textEnd)).read(JSON.parse(text))
}

const noBytes = new Uint8Array()

/**
 * Lays out the length of the JSON as four little-endian bytes, the JSON, then the parts without
 * gaps. For {"$":"buffer","v":[0,3]} the header says 24, the text fills bytes 4 to 27 and the
 * buffer 28 to 30.
 */
function joinParts(text: string, parts: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const json = new TextEncoder().encode(text)
  const length = parts.reduce((sum, part) => sum + part.length, 4 + json.length)
  const joined = new Uint8Array(length)
  new DataView(joined.buffer).setUint32(0, json.length, true)
  joined.set(json, 4)
  let end = 4 + json.length
  for (const part of parts) {
    joined.set(part, end)
    end += part.length
  }
  return joined
}

/**
 * Replaces what JSON lacks by tagged records and gathers bytes in `parts`. One writer serves one
 * message, since places count from its first part.
 */
class Writer {
  readonly parts: Uint8Array[] = []
  #partsLength = 0
  /** The objects around the one at hand: a value may contain itself. */
  #path: object[] = []

  /** Gives the value itself where JSON can write it: most messages are copied nowhere. */
  write(value: unknown): unknown {
    switch (typeof value) {
      case "string":
      case "boolean":
        return value
      case "number":
        // JSON would write -0 as 0, and NaN or an infinity as null.
        if (Object.is(value, -0)) return { $: "number", v: "-0" }
        return Number.isFinite(value) ? value : { $: "number", v: String(value) }
      case "undefined":
        // JSON would drop such a key from an object and write null in a list.
        return { $: "undefined" }
      case "bigint":
        return { $: "bigint", v: value.toString(16) }
      case "object":
        return value === null ? null : this.#writeObject(value)
      default:
        throw new TypeError(`A ${typeof value} cannot be sent`)
    }
  }

  #writeObject(value: object): unknown {
    const level = this.#path.indexOf(value)
    // The number is the depth of the object, with 0 for the outermost, and the reader finds it by
    // the same count. An object that merely occurs twice, not inside itself, is written twice and
    // arrives as two.
    if (level >= 0) return { $: "ancestor", v: level }
    if (this.#path.length === maxDepth) throw new RangeError("The value is nested too deeply")
    this.#path.push(value)
    const written = this.#writeContent(value)
    // Without this a sibling that holds the same object would be taken for its descendant.
    this.#path.pop()
    return written
  }

  #writeContent(value: object): unknown {
    if (Array.isArray(value)) return this.#writeList(value)
    if (Object.getPrototypeOf(value) === Object.prototype) return this.#writeRecord(value)
    if (ArrayBuffer.isView(value)) {
      const bytes = new Uint8Array(value.buffer, value.byteOffset, value.byteLength)
      return { $: "view", v: this.#writeBytes(bytes), type: typeName(value) }
    }
    switch (typeName(value)) {
      case "Object":
        // Instances of classes and objects without a prototype end up here. The copy has just
        // their own fields, so JSON.stringify meets no inherited toJSON.
        return this.#writeRecord({ ...value })
      case "ArrayBuffer":
        return { $: "buffer", v: this.#writeBytes(new Uint8Array(value as ArrayBuffer)) }
      case "Date":
        // The time goes through write because that of an invalid date is NaN.
        return { $: "date", v: this.write((value as Date).getTime()) }
      case "RegExp":
        return { $: "pattern", v: [(value as RegExp).source, (value as RegExp).flags] }
      case "Map":
        return { $: "map", v: this.#writeList([...(value as Map<unknown, unknown>)]) }
      case "Set":
        return { $: "set", v: this.#writeList([...(value as Set<unknown>)]) }
      case "Error": {
        const { name, message, stack, cause } = value as Error
        return { $: "error", v: this.#writeList([name, message, stack, cause]) }
      }
      default:
        throw new TypeError(`A ${typeName(value)} cannot be sent`)
    }
  }

  /**
   * Copies the list at the first item that changes, so the sender's own list stays as it was. [1,
   * undefined] gives a new list, [1, 2] comes back itself.
   */
  #writeList(list: readonly unknown[]): readonly unknown[] {
    let written: unknown[] | null = null
    for (let i = 0; i < list.length; i++) {
      const item = this.write(list[i])
      if (item === list[i]) continue
      written ??= [...list]
      written[i] = item
    }
    return written ?? list
  }

  #writeRecord(record: object): unknown {
    let written: object | null = null
    for (const key of Object.keys(record)) {
      const value: unknown = Reflect.get(record, key)
      const item = this.write(value)
      if (item === value) continue
      written ??= { ...record }
      setOwn(written, key, item)
    }
    // A key "$" of the sender's own would read as a tag, so such a record travels as pairs: { $: 1
    // } becomes { $: "record", v: [["$", 1]] }.
    if (Object.hasOwn(record, "$")) return { $: "record", v: Object.entries(written ?? record) }
    return written ?? record
  }

  /**
   * Keeps a view, not a copy; joinParts copies later within the same call of pack. Parts of 8 and
   * 2 bytes get the places [0, 8] and [8, 2].
   */
  #writeBytes(bytes: Uint8Array): Place {
    this.parts.push(bytes)
    this.#partsLength += bytes.length
    return [this.#partsLength - bytes.length, bytes.length]
  }
}

/** Turns parsed JSON back into the value, in place. What it reads may come from a hostile page. */
class Reader {
  #bytes: Uint8Array
  /** Each byte belongs to one value: a short message must not unfold into a huge one. */
  #unreadBytes: number
  /**
   * Must grow exactly as the writer's path does, or the levels of ancestors would point to other
   * objects.
   */
  #path: object[] = []

  constructor(bytes: Uint8Array) {
    this.#bytes = bytes
    this.#unreadBytes = bytes.length
  }

  read(value: unknown): unknown {
    if (typeof value !== "object" || value === null) return value
    if (Array.isArray(value)) return this.#within(value, () => this.#readList(value))
    if (Object.hasOwn(value, "$")) return this.#readTagged(value as Tagged)
    return this.#within(value, () => this.#readRecord(value))
  }

  /** Reads what an object contains while parts of it can refer to the object. */
  #within<Owner extends object>(owner: Owner, read: () => void): Owner {
    if (this.#path.length === maxDepth) throw new RangeError("The value is nested too deeply")
    this.#path.push(owner)
    read()
    this.#path.pop()
    return owner
  }

  #readList(list: unknown[]): unknown[] {
    for (let i = 0; i < list.length; i++) list[i] = this.read(list[i])
    return list
  }

  #readRecord(record: object): void {
    for (const key of Object.keys(record)) {
      const item: unknown = Reflect.get(record, key)
      const read = this.read(item)
      if (read !== item) setOwn(record, key, read)
    }
  }

  #readTagged({ $: tag, v, type }: Tagged): unknown {
    switch (tag) {
      case "undefined":
        return undefined
      case "number":
        return Number(v)
      case "bigint":
        return readBigInt(String(v))
      case "ancestor":
        return this.#ancestor(Number(v))
      case "view":
        return this.#readView(v, type)
      case "buffer":
        return this.#readBytes(v).buffer
      case "date":
        // Read first, since an invalid date carries a tagged NaN.
        return new Date(Number(this.read(v)))
      case "pattern": {
        const [source, flags] = asList(v)
        return new RegExp(String(source), String(flags))
      }
      case "map": {
        const map = new Map<unknown, unknown>()
        // The map goes on the path while still empty, so that an entry can refer to it.
        return this.#within(map, () => {
          for (const entry of this.#readList(asList(v))) {
            const [key, item] = asList(entry)
            map.set(key, item)
          }
        })
      }
      case "set": {
        const set = new Set<unknown>()
        return this.#within(set, () => {
          for (const item of this.#readList(asList(v))) set.add(item)
        })
      }
      case "error": {
        const error = new Error()
        return this.#within(error, () => {
          const [name, message, stack, cause] = this.#readList(asList(v))
          for (const [key, item] of Object.entries({ name, message, stack, cause })) {
            // What is undefined is skipped, so an error without a cause gets no such key. The
            // others are hidden from enumeration, as on a native error.
            if (item !== undefined) setOwn(error, key, item, false)
          }
        })
      }
      case "record": {
        const record = {}
        return this.#within(record, () => {
          // The pairs are not read as lists: the writer gave them no level on the path, unlike the
          // entries of a map.
          for (const entry of asList(v)) {
            const [key, item] = asList(entry)
            setOwn(record, String(key), this.read(item))
          }
        })
      }
      default:
        throw new TypeError(`Unknown tag ${String(tag)}`)
    }
  }

  #readView(place: unknown, type: unknown): ArrayBufferView {
    const bytes = this.#readBytes(place)
    if (type === "Uint8Array") return bytes
    // Own names alone count, so "constructor" finds nothing.
    const View = Object.hasOwn(viewTypes, String(type)) && viewTypes[String(type)]
    if (!View) throw new TypeError("Unknown array")
    // Throws when the number of bytes is no multiple of the element size.
    return new View(bytes.buffer)
  }

  #readBytes(place: unknown): Uint8Array<ArrayBuffer> {
    const [start, length] = asList(place) as [number, number]
    const isInside = start >= 0 && length >= 0 && start + length <= this.#bytes.length
    // With three bytes, the places [0, 2] and [1, 2] leave 1 and then -1, so the second is
    // refused.
    this.#unreadBytes -= length
    if (!isInside || this.#unreadBytes < 0) throw new RangeError("Bytes are missing")
    // A copy with a buffer of exactly this length that starts at 0, which wider elements need for
    // their alignment.
    return new Uint8Array(this.#bytes.subarray(start, start + length))
  }

  #ancestor(level: number): object {
    const ancestor = this.#path[level]
    if (!ancestor) throw new RangeError("Unknown ancestor")
    return ancestor
  }
}

interface Tagged {
  readonly $: unknown
  readonly v?: unknown
  readonly type?: unknown
}

function typeName(value: object): string {
  // "[object Map]" gives "Map". Unlike instanceof this also knows objects from another window.
  return Object.prototype.toString.call(value).slice(8, -1)
}

function asList(value: unknown): unknown[] {
  if (!Array.isArray(value)) throw new TypeError("A list is missing")
  return value
}

/** Hexadecimal, since a hostile page could have decimal digits take minutes. */
function readBigInt(digits: string): bigint {
  return digits.startsWith("-") ? -BigInt(`0x${digits.slice(1)}`) : BigInt(`0x${digits}`)
}

/** An assignment would let the key "__proto__" through to the prototype. */
function setOwn(owner: object, key: string, value: unknown, enumerable = true): void {
  Object.defineProperty(owner, key, { value, enumerable, writable: true, configurable: true })
}
