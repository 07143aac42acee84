/*
 * Keeps who can sign in and who has done so, both in the identity part of CloudData. The logins
 * are one list that is read for each lookup and written back whole, while each session lies under
 * a name made from its token. A session starts with open, may be made strong, is checked by
 * sessionOf, and ends by close, closeAll or age. Password hashes are made and compared by two
 * functions outside the class.
 */
import { createHash, randomBytes, randomUUID, scryptSync, timingSafeEqual } from "node:crypto"
import type { CloudData } from "../base/CloudData.ts"
import { firstPeople } from "../people/People.ts"

/** How one person proves who they are. */
export interface Login {
  readonly personId: string
  readonly email: string
  readonly firstName: string
  readonly lastName: string
  /** With its salt; null for people who come through a provider. */
  readonly password: string | null
  readonly isVerified: boolean
  readonly hasSecondFactor: boolean
}

export interface LoginSession {
  readonly id: string
  readonly personId: string
  readonly authenticatedAt: Date
  readonly expiresAt: Date
  /** Whether the second factor was given too. */
  readonly isStrong: boolean
}

const sessionDays = 30

/** The passwords of those whom the service knows from the beginning. Its flows tell the first one. */
export const firstPasswords = ["low tide", "night school"] as const

/** Who can sign in, and who has. */
export class Logins {
  readonly #data: CloudData

  constructor(data: CloudData) {
    this.#data = data.within("identity")
  }

  find(email: string): Login | undefined {
    const sought = email.trim().toLowerCase()
    return this.#all.find((login) => login.email.toLowerCase() === sought)
  }

  ofPerson(personId: string): Login | undefined {
    return this.#all.find((login) => login.personId === personId)
  }

  /**
   * Adds a login or replaces the one with the same person id, which then moves to the end of the
   * list. It does not look for a taken address; callers ask find first.
   */
  save(login: Login): void {
    const others = this.#all.filter(({ personId }) => personId !== login.personId)
    this.#data.write("logins", [...others, login])
  }

  remove(personId: string): void {
    const others = this.#all.filter((login) => login.personId !== personId)
    this.#data.write("logins", others)
  }

  /** Gives the token, which is kept nowhere. */
  open(personId: string, isStrong = false): { token: string; session: LoginSession } {
    const token = `ory_st_${randomBytes(24).toString("base64url")}`
    const now = new Date()
    const expiresAt = new Date(now.getTime() + sessionDays * 24 * 60 * 60 * 1000)
    const session = { id: randomUUID(), personId, authenticatedAt: now, expiresAt, isStrong }
    this.#writeSession(token, session)
    return { token, session }
  }

  strengthen(token: string): LoginSession {
    // The id, the person and the expiry stay as they were. The second factor renews the time of
    // signing in but does not prolong the session.
    const session = { ...this.sessionOf(token)!, isStrong: true, authenticatedAt: new Date() }
    this.#writeSession(token, session)
    return session
  }

  sessionOf(token: string): LoginSession | null {
    const session = this.#data.read<LoginSession | null>(sessionName(token), null)
    if (!session || session.expiresAt < new Date()) return null
    // The session must have begun after the last closeAll; one from the same millisecond counts as
    // ended. If closeAll never ran, the mark is the year 1970 and stops nobody.
    return session.authenticatedAt > this.#data.read("sessionsBegin", new Date(0)) ? session : null
  }

  close(token: string): void {
    this.#data.write(sessionName(token), null)
  }

  /** Ends every session, as when a password was stolen. */
  closeAll(): void {
    // One date ends all sessions without visiting them, as sessionOf compares against it. Sessions
    // opened later are valid again.
    this.#data.write("sessionsBegin", new Date())
  }

  #writeSession(token: string, session: LoginSession): void {
    this.#data.write(sessionName(token), session)
  }

  /**
   * The first read makes the list and stores it, so that later reads find the same salts and any
   * changes. An emptied list is still a list, so the first people do not come back once all are
   * removed.
   */
  get #all(): readonly Login[] {
    const known = this.#data.read<readonly Login[] | null>("logins", null)
    if (known) return known
    const first = firstLogins()
    this.#data.write("logins", first)
    return first
  }
}

const sessionName = (token: string): string =>
  `session/${createHash("sha256").update(token).digest("hex")}`

/**
 * Pairs people with passwords by position. There must be at least as many passwords as people, or
 * hashing fails on an undefined one.
 */
const firstLogins = (): readonly Login[] =>
  firstPeople.map(({ id, name, email }, index) => {
    const [firstName = "", lastName = ""] = name.split(" ")
    return {
      personId: id,
      email,
      firstName,
      lastName,
      password: hashPassword(firstPasswords[index]!),
      isVerified: true,
      // The second of them shows how that looks.
      hasSecondFactor: index === 1
    }
  })

/**
 * Gives the salt and the hash in hex with a colon between them, 32 and 64 characters long.
 * isPassword splits at the colon and derives 32 bytes again; both lengths must agree, because
 * timingSafeEqual throws when they differ.
 */
export function hashPassword(password: string): string {
  const salt = randomBytes(16)
  return `${salt.toString("hex")}:${scryptSync(password, salt, 32).toString("hex")}`
}

export function isPassword(hashed: string | null, password: string): boolean {
  const [salt = "", hash = ""] = hashed?.split(":") ?? []
  if (!hash) return false
  return timingSafeEqual(
    Buffer.from(hash, "hex"),
    scryptSync(password, Buffer.from(salt, "hex"), 32)
  )
}
