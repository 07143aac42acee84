/*
 * Checks the presenter's state by running lists of commands through it and comparing a short text
 * of where the show ends up. The three slides are chosen so that one has a gap in its steps, one
 * has a transition and a build that starts by itself, and one has neither. The same slides are
 * then walked through with reduced motion.
 */
import { expect, it } from "vitest"
import type { SlideBuild, SlideTransition } from "#engines/presentation/index.ts"
import { entered, present, type PresenterCommand, type PresenterState } from "./presenterState.ts"

const aBuild = (step: number): SlideBuild => ({
  step,
  delayMs: 0,
  durationMs: 500,
  presetClass: "entrance",
  target: { kind: "shape", nodeId: "2" },
  effect: { kind: "fade" }
})
/**
 * Belongs to the second slide: it plays as that slide comes, while its refusal of clicks applies
 * to leaving it.
 */
const fade: SlideTransition = {
  kind: "fade",
  throughBlack: false,
  durationMs: 700,
  advanceOnClick: false
}
const slides = [
  // Nothing of its second click can be played.
  { builds: [aBuild(1), aBuild(3)], transition: null },
  { builds: [aBuild(0)], transition: fade },
  { builds: [], transition: null }
]
const key: PresenterCommand = { kind: "next", trigger: "key" }
const click: PresenterCommand = { kind: "next", trigger: "click" }
const back: PresenterCommand = { kind: "previous" }
const endBuild: PresenterCommand = { kind: "endBuild" }
const endTransition: PresenterCommand = { kind: "endTransition" }

/** As "slide.step", with what is moving. */
const tell = ({ slideIndex, step, isBuilding, transitionFrom }: PresenterState): string =>
  `${slideIndex}.${step}${isBuilding ? " builds" : ""}${transitionFrom === undefined ? "" : ` from ${transitionFrom}`}`

// An unfinished build is settled before a command acts. Two keys therefore give 0.1 with step 3
// building, and going back from there settles at 0.3 first and lands on 0.1.
it.each([
  { when: "each step is played", commands: [key, endBuild, key, endBuild], is: "0.3" },
  { when: "somebody is in a hurry", commands: [key, key], is: "0.1 builds" },
  {
    when: "a slide comes, and its own builds follow",
    commands: [key, key, key],
    is: "1.-1 builds from 0"
  },
  {
    when: "it has come",
    commands: [key, key, key, endTransition, endBuild],
    is: "1.0"
  },
  {
    when: "a slide lets no click go on",
    commands: [key, key, key, endTransition, endBuild, click],
    is: "1.0"
  },
  { when: "there is no slide left", commands: [key, key, key, key, key, key], is: "2.0" },
  {
    when: "somebody goes back to a slide",
    commands: [{ kind: "goTo", index: 1 } as const, back],
    is: "0.3"
  },
  { when: "back goes step by step", commands: [key, key, back], is: "0.1" },
  { when: "there is nothing before", commands: [back], is: "0.0" }
])("when $when", ({ commands, is }) => {
  const context = { slides, reducedMotion: false }
  const end = commands.reduce<PresenterState>(
    (state, command) => present(state, command, context),
    entered(0, context)
  )
  expect(tell(end)).toBe(is)
})

it("moves nothing for people who want no motion", () => {
  const context = { slides, reducedMotion: true }
  const states = [entered(0, context)]
  // No end commands are needed here: each key sets the step directly, and the second slide's own
  // build counts as played on arrival.
  for (let count = 0; count < 4; count++) states.push(present(states.at(-1)!, key, context))
  expect(states.map(tell)).toEqual(["0.0", "0.1", "0.3", "1.0", "2.0"])
})
