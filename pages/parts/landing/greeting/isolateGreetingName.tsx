import type { ReactNode } from "react"

/**
 * Lets a name of several words keep its own direction in a greeting of the other one, with the
 * punctuation that follows it.
 */
export function isolateGreetingName(greeting: string, name: string): ReactNode {
  if (!/\s/.test(name)) return greeting
  const start = greeting.indexOf(name)
  if (start === -1) return greeting
  const after = greeting.slice(start + name.length)
  const punctuation = /^\S*/.exec(after)![0]
  return (
    <>
      {greeting.slice(0, start)}
      <span>
        <span dir="auto">{name}</span>
        {punctuation}
      </span>
      {after.slice(punctuation.length)}
    </>
  )
}
