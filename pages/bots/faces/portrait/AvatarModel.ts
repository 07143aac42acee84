/*
 * Builds and animates a bot as a three.js scene of small cubes, with a face, a state icon and
 * particles. Callers leave a wish with `want` and then call `frame`, which takes the wish up when
 * running changes allow it, writes the cube matrices, turns the body on springs, moves the eyes
 * and clears what has ended. The transitions are stored as start times, so each drawing follows
 * from the clock. The result of `frame` and `nextAt` tell the caller when to draw again.
 */
import {
  BoxGeometry,
  Color,
  DirectionalLight,
  Group,
  HemisphereLight,
  InstancedMesh,
  Matrix4,
  Mesh,
  MeshLambertMaterial,
  Quaternion,
  Scene,
  Vector3
} from "three"
import { kivetAvatarPoseOf, type Expression, type Pose } from "../looks/composeKivetAvatar.ts"
import type { KivetLook } from "../looks/looks.ts"
import { STATE_ICONS } from "../looks/pixels.ts"
import { kivetAvatarTheme, type AvatarTheme, type ColourWay } from "../looks/themes.ts"
import type { ChonkState } from "../states/chonkState.ts"
import {
  addGestureOffset,
  getColorGesture,
  getColorPush,
  getColorTransitionLength,
  getColorTurn,
  getCubeRollTime,
  getGestureTiming,
  getRollOffset,
  pickColorVariant,
  ROLL_SECONDS,
  sampleColorParticle,
  type BodyGesture,
  type ColorParticle,
  type ColorVariant
} from "./colorRoll.ts"
import {
  getBlink,
  getBlinkLids,
  getDetachWeight,
  getEyeEmoteSpin,
  getListeningState,
  getSleepyEyeClosure
} from "./expressions.ts"
import { clamp, lerp, noise, stepSpring, type Point, type Spring } from "./maths.ts"
import { getMorphAnticipation, getSliceTurn } from "./morph.ts"
import {
  BLINK,
  BLINK_EVERY,
  colorRollSettings,
  EYE_EMOTE_SPIN,
  EYE_REOPEN,
  LISTENING_REACH,
  LISTENING_TIMING,
  LOOK_SPRING,
  MORPH,
  POP_SPRING,
  SLEEPY_TIMING
} from "./settings.ts"
import {
  getIconBuildPose,
  getIconLeavePose,
  getStateIconCells,
  ICON_SECONDS,
  type IconCell
} from "./stateIcon.ts"
import {
  AVATAR_FRONT_Z,
  AVATAR_GRID_SIZE,
  FACE,
  getAvatarGrid,
  toVoxels,
  type Paint,
  type Voxel
} from "./voxels.ts"

/**
 * Room for a full block: the square of the grid times the slices from -AVATAR_FRONT_Z to
 * AVATAR_FRONT_Z, with zero between them. A front at 3 would make 7 slices. A morph fits too,
 * since each row is drawn from either the old or the new voxels.
 */
const MAX_CUBES = AVATAR_GRID_SIZE ** 2 * (2 * AVATAR_FRONT_Z + 1)
/**
 * An instanced mesh can't grow, so no icon may give more cells than this. The largest picture in
 * STATE_ICONS has 11 rows of 9 characters, 99 in all.
 */
const MAX_ICON_CUBES = 121
/**
 * The particle counts in `colorRollSettings` have to stay within this.
 */
const MAX_PARTICLES = 16
/**
 * As a start time it makes the elapsed time infinite, so whatever began then counts as long over.
 */
const never = -Infinity
const back: Point = { x: 0, y: 0, z: -1 }

interface FaceShape {
  /** Width and height of an eye, and how far the pair is tilted. */
  readonly eye: readonly [number, number, number]
  /** Width and height. */
  readonly mouth: readonly [number, number]
  /** Who wants something looks with a light in the eye. */
  readonly hasLight?: boolean
}

/**
 * Factors and not lengths: #drawEyes uses them to scale the boxes of eyes and mouth. The 0.4 of
 * `away` leaves an eye 40 percent of its height. The tilt is in radians and mirrored between the
 * eyes, so 0.35 leans each by about 20 degrees.
 */
const faces: Readonly<Record<Expression, FaceShape>> = {
  calm: { eye: [1, 1, 0], mouth: [1, 1] },
  busy: { eye: [1, 0.75, 0], mouth: [1, 1] },
  asks: { eye: [1.5, 1.5, 0], mouth: [1, 2], hasLight: true },
  stuck: { eye: [1.1, 0.6, 0.35], mouth: [2, 1] },
  asleep: { eye: [1.3, 1, 0], mouth: [1, 1] },
  glad: { eye: [1.4, 1, 0], mouth: [1.5, 1] },
  curious: { eye: [1, 1.25, 0], mouth: [1.5, 1], hasLight: true },
  away: { eye: [1, 0.4, 0], mouth: [2, 1] }
}

/** A figure of small cubes. Times are seconds, of one clock. */
export class AvatarModel {
  readonly scene = new Scene()
  readonly #figure = new Group()
  readonly #cubes = cubesOf(MAX_CUBES)
  readonly #icon = cubesOf(MAX_ICON_CUBES)
  readonly #particles = cubesOf(MAX_PARTICLES)
  /**
   * Shared by the mouth and both eyes, so one change of colour in #drawCubes repaints them
   * together.
   */
  readonly #ink = new MeshLambertMaterial()
  /**
   * Takes the fill colour, which lets a lid pass for a part of the body that covers the eye.
   */
  readonly #skin = new MeshLambertMaterial()
  /** From below, so that the eyes of somebody who is glad are arches. */
  readonly #lids = [0, 1].map(() => {
    const lid = new Mesh(new BoxGeometry(FACE.eyeSize * 0.45, FACE.eyeSize * 0.6, 0.4), this.#skin)
    // The lid reaches from -0.5 to 0.1 of the eye's size: its lower edge meets that of the eye,
    // and the top and both sides stay dark. The small step forward keeps the two front faces from
    // lying in one plane.
    lid.position.set(0, FACE.eyeSize * -0.2, 0.05)
    return lid
  })
  readonly #lights = [0, 1].map(() => {
    const side = FACE.eyeSize / 3
    // Has a material of its own, which stays white in every colour way.
    const light = new Mesh(new BoxGeometry(side, side, 0.4), new MeshLambertMaterial())
    light.position.z = 0.05
    return light
  })
  readonly #mouth = new Mesh(new BoxGeometry(2 * FACE.mouthSize, FACE.mouthSize, 0.4), this.#ink)
  /**
   * Fields are set up in the order they are written, so this one has to stay below #ink, #lids and
   * #lights, which it reads. Place 0 is the eye at negative x.
   */
  readonly #eyes = [-1, 1].map((side, place) => {
    const eye = new Mesh(new BoxGeometry(FACE.eyeSize, FACE.eyeSize, 0.4), this.#ink)
    eye.position.set((side * FACE.eyeSpacing) / 2, FACE.height, AVATAR_FRONT_Z + 0.5)
    // As children of the eye, lid and light shrink and spin with it.
    eye.add(this.#lids[place]!, this.#lights[place]!)
    return eye
  })
  #pose: Pose
  #state: ChonkState
  #voxels: readonly Voxel[]
  /**
   * Holds one wish and is no queue: a later call of `want` replaces what has not been taken up.
   * While it is filled, `frame` returns true, so that a waiting wish gets its turn.
   */
  #wanted: { readonly look: KivetLook; readonly state: ChonkState } | null = null

  readonly #turn: Readonly<Record<"x" | "y" | "z", Spring>> = {
    x: { value: 0, velocity: 0 },
    y: { value: 0, velocity: 0 },
    z: { value: 0, velocity: 0 }
  }
  /** Where its user has turned it. */
  readonly #orientation: Point = { x: 0, y: 0, z: 0 }
  readonly #gaze = { x: 0, y: 0 }

  #color: {
    readonly from: ColourWay
    readonly start: number
    readonly variant: ColorVariant
    readonly salt: number
    readonly particles: readonly ColorParticle[]
  } | null = null
  /**
   * The old cubes stay in #voxels until the morph is over, because rows that have not changed yet
   * are still drawn from them.
   */
  #morph: { readonly to: readonly Voxel[]; readonly start: number } | null = null
  #badge: {
    readonly cells: readonly IconCell[]
    readonly at: number
    readonly isLeaving: boolean
  } | null = null
  #stateSince = never
  #blinkAt = 0
  /** After another colour the eyes open again. */
  #reopenAt = never

  constructor(look: KivetLook, state: ChonkState) {
    this.#pose = kivetAvatarPoseOf(look, state)
    this.#state = state
    this.#voxels = toVoxels(getAvatarGrid(this.#pose.shape))
    this.#mouth.position.set(0, FACE.height - FACE.mouthDrop, AVATAR_FRONT_Z + 0.5)
    this.#figure.add(this.#cubes, this.#particles, this.#mouth, ...this.#eyes)
    // Beside the head, as in the flat picture, and in front of it.
    this.#icon.scale.setScalar(0.5)
    this.#icon.position.set(5.75, 1.5, AVATAR_FRONT_Z + 1)
    this.#figure.add(this.#icon)
    const sun = new DirectionalLight("#ffffff", 1.7)
    sun.position.set(-4, 8, 20)
    this.scene.add(this.#figure, sun, new HemisphereLight("#ffffff", "#a9abb5", 2.2))
    // A first icon counts as built long ago. `frame` draws cubes and icon only while they change,
    // so a model at rest would stay empty without the two drawings that follow.
    this.#showBadge(never)
    this.#drawCubes(0)
    this.#drawBadge(0)
  }

  /** It changes at its own pace: what is wanted last is what it comes to. */
  want(look: KivetLook, state: ChonkState): void {
    this.#wanted = { look, state }
  }

  /** From the middle of the figure, in parts of the window. */
  lookAt(x: number, y: number): void {
    // The axes cross over: looking up or down turns the figure about x, looking sideways about y.
    // An x of 2 is cut to 1 and gives 0.6 radians.
    this.#gaze.x = clamp(y, -1, 1) * 0.4
    this.#gaze.y = clamp(x, -1, 1) * 0.6
  }

  turnBy(x: number, y: number, z: number): void {
    // Adds up without a limit. Only the target moves here; the springs in #drawBody follow it over
    // the next frames.
    this.#orientation.x += x
    this.#orientation.y += y
    this.#orientation.z += z
  }

  resetOrientation(): void {
    // The figure doesn't jump back: its springs run to the new target, through all full turns that
    // have added up.
    Object.assign(this.#orientation, { x: 0, y: 0, z: 0 })
  }

  /** When something moves by itself, if nobody asks for anything before. */
  get nextAt(): number {
    // A sleeper's eyes follow the sleepy closure and not the blink, so there is no blink to wait
    // for.
    return this.#state === "asleep" ? Infinity : this.#blinkAt
  }

  /** Draws the moment. False when the next one would look the same. */
  frame(now: number, seconds: number): boolean {
    // The order matters. A wish taken up first is drawn in this same frame, #drawCubes fills the
    // gesture that #drawBody reads, and endings come last because they redraw the cubes at rest.
    this.#takeUp(now)
    const isShaping = this.#color !== null || this.#morph !== null || this.#isListening(now)
    if (isShaping) this.#drawCubes(now)
    // The extra tenth of a second leaves time for a frame after ICON_SECONDS, which draws the icon
    // in its last pose.
    const isBuilding = this.#badge !== null && now - this.#badge.at < ICON_SECONDS + 0.1
    if (isBuilding) this.#drawBadge(now)
    const isTurning = this.#drawBody(now, seconds)
    const isBlinking = this.#drawEyes(now)
    this.#endWhatIsOver(now)
    return isShaping || isBuilding || isTurning || isBlinking || this.#wanted !== null
  }

  dispose(): void {
    for (const mesh of [this.#cubes, this.#icon, this.#particles]) {
      mesh.geometry.dispose()
      mesh.dispose()
    }
    for (const { geometry } of [...this.#eyes, ...this.#lids, ...this.#lights, this.#mouth]) {
      geometry.dispose()
    }
  }

  #takeUp(now: number): void {
    if (!this.#wanted) return
    const { look, state } = this.#wanted
    const next = kivetAvatarPoseOf(look, state)
    // A running morph holds back every wish; a running colour change holds back only one for yet
    // another colour. While blue turns green, a new state on green is taken up at once, but red
    // has to wait.
    const isBusy = (next.theme !== this.#pose.theme && this.#color) || this.#morph
    if (isBusy) return
    this.#wanted = null
    const last = this.#pose
    this.#pose = next
    if (next.theme !== last.theme) this.#beginColor(last.theme, now)
    if (next.shape !== last.shape) {
      this.#morph = { to: toVoxels(getAvatarGrid(next.shape)), start: now }
    }
    if (state !== this.#state) {
      this.#state = state
      this.#stateSince = now
      if (next.badge !== last.badge) this.#showBadge(now)
    }
  }

  #beginColor(from: ColourWay, now: number): void {
    const variant = pickColorVariant(Math.random)
    const salt = Math.floor(Math.random() * 1e6)
    const { count } = colorRollSettings.particles[variant]
    const delay = getGestureTiming(variant)?.delay ?? 0
    const particles = Array.from({ length: count }, (_, place): ColorParticle => {
      // Gives each particle its own sector and a random place in it, so they spread without
      // clumping. With 8 particles, place 2 flies off between 90 and 135 degrees.
      const angle = ((place + Math.random()) / count) * 2 * Math.PI
      const direction = new Vector3(Math.cos(angle), Math.sin(angle) + 0.4, 0.5).normalize()
      return {
        origin: { x: direction.x * 6, y: direction.y * 5, z: 0 },
        direction,
        delay: delay + Math.random() * 0.4,
        speedScale: 0.7 + 0.6 * Math.random(),
        spinStart: Math.random(),
        spin: Math.random() * 4 - 2
      }
    })
    // The cubes begin to roll `eyeLead` seconds later; the eyes use that time to close.
    const start = now + colorRollSettings.eyeLead
    this.#color = { from, start, variant, salt, particles }
    this.#reopenAt = start + ROLL_SECONDS
  }

  #endWhatIsOver(now: number): void {
    const color = this.#color
    const morph = this.#morph
    if (morph && now - morph.start >= MORPH.duration) {
      // From here on the new shape is the resting one. The drawing after it leaves out the turned
      // slices, so every row ends up straight.
      this.#voxels = morph.to
      this.#morph = null
      this.#drawCubes(now)
    }
    if (!color) return
    // Whoever already wants another colour doesn't wait for its laughter.
    const length = this.#wanted ? ROLL_SECONDS : getColorTransitionLength(color.variant)
    if (now - color.start < length) return
    this.#color = null
    // Once #color is null, this drawing puts the cubes in their places and sets the number of
    // particles to zero.
    this.#drawCubes(now)
  }

  #isListening(now: number): boolean {
    return this.#state === "working" && now - this.#stateSince < LISTENING_TIMING.reattachEnd
  }

  /**
   * Written by #drawCubes and read by #drawBody. It keeps its last values after a colour change,
   * which is why #drawBody then uses `calm`.
   */
  readonly #gesture: BodyGesture = { roll: 0, yaw: 0, shimmy: 0, squash: 0, strength: 0 }
  /**
   * Refilled for each cube and, after the cubes are done, for each particle. Nothing may rely on
   * it beyond that.
   */
  readonly #offset: Point = { x: 0, y: 0, z: 0 }

  #drawCubes(now: number): void {
    const color = this.#color
    const theme = coloursOf(this.#pose.theme)
    const from = color ? coloursOf(color.from) : theme
    const elapsed = color ? now - color.start : 0
    const isRolling = color !== null && elapsed > 0
    if (color) getColorGesture(color.variant, elapsed, this.#gesture)
    const morph = this.#morph
    const morphed = morph ? now - morph.start : 0
    const listening = this.#isListening(now) ? getListeningState(now - this.#stateSince) : null
    const offset = this.#offset
    let count = 0
    // Writes one cube at the next free index, so old and new voxels lie without gaps in the mesh
    // and `count` ends as the number to show.
    const draw = (voxel: Voxel, sliceAngle: number): void => {
      offset.x = offset.y = offset.z = 0
      const rolled = isRolling ? getCubeRollTime(voxel, elapsed, color.salt) : 1
      const angle = isRolling && rolled < 1 ? getRollOffset(rolled, offset) : 0
      // A cube comes to rest in its own place.
      offset.y *= 1 - rolled
      offset.z *= 1 - rolled
      if (color) {
        const { strength } = this.#gesture
        const isInFront = voxel.z === AVATAR_FRONT_Z
        const share = noise(voxel, color.salt + 5200)
        addGestureOffset(color.variant, strength, voxel, share, isInFront, offset)
      }
      if (listening) {
        const weight = getDetachWeight(voxel, back) * listening.separation
        offset.z -= weight * LISTENING_REACH.distance
        sliceAngle += weight * listening.rotation * LISTENING_REACH.turn
      }
      position.set(voxel.x + offset.x, voxel.y + offset.y, voxel.z + offset.z)
      // Both the place and the cube itself turn about the vertical axis. With only one of them a
      // slice would break up into separate cubes instead of turning as a whole.
      position.applyAxisAngle(upwards, sliceAngle)
      rotation.setFromAxisAngle(upwards, sliceAngle)
      if (angle !== 0) rotation.multiply(tipped.setFromAxisAngle(sidewards, angle))
      this.#cubes.setMatrixAt(count, matrix.compose(position, rotation, whole))
      const before = from[voxel.paint]
      const after = theme[voxel.paint]
      // A rolling cube doesn't blend its colours but switches halfway: at 0.4 it still has the old
      // one, at 0.5 the new one.
      this.#cubes.setColorAt(count, rolled < 0.5 ? before : after)
      count++
    }
    if (!morph) for (const voxel of this.#voxels) draw(voxel, 0)
    else {
      // Worked out once for each row, since all cubes of a row share it. `isNew` decides which of
      // the two shapes fills the row, so no row shows both.
      const turns = Array.from({ length: AVATAR_GRID_SIZE }, (_, row) =>
        getSliceTurn(row, AVATAR_GRID_SIZE, morphed)
      )
      for (const voxel of this.#voxels) {
        const { isNew, angle } = turns[voxel.row]!
        if (!isNew) draw(voxel, angle)
      }
      for (const voxel of morph.to) {
        const { isNew, angle } = turns[voxel.row]!
        if (isNew) draw(voxel, angle)
      }
    }
    finish(this.#cubes, count)
    this.#drawParticles(elapsed, from)
    this.#ink.color.copy(theme.o)
    this.#skin.color.copy(theme.f)
  }

  #drawParticles(elapsed: number, colours: Colours): void {
    // Without a colour change the list is empty, and the count of zero set below hides the
    // particles of the last one.
    const particles = this.#color?.particles ?? []
    for (const [place, particle] of particles.entries()) {
      const size = sampleColorParticle(this.#color!.variant, particle, elapsed, this.#offset)
      const spin = 2 * Math.PI * (particle.spinStart + particle.spin * elapsed)
      position.copy(this.#offset)
      rotation.setFromAxisAngle(sidewards, spin)
      this.#particles.setMatrixAt(place, matrix.compose(position, rotation, scale.setScalar(size)))
      this.#particles.setColorAt(place, colours.f)
    }
    finish(this.#particles, particles.length)
  }

  #showBadge(at: number): void {
    const { badge } = this.#pose
    // A badge in the new pose starts to build. Without one, the cells of the last badge are kept
    // and start to leave, because they are still needed to draw it going. If there never was one,
    // it stays null.
    this.#badge = badge
      ? { cells: getStateIconCells(STATE_ICONS[badge]), at, isLeaving: false }
      : this.#badge && { ...this.#badge, at, isLeaving: true }
  }

  #drawBadge(now: number): void {
    if (!this.#badge) return
    const { cells, at, isLeaving } = this.#badge
    const colours = coloursOf(this.#pose.theme)
    for (const [place, { x, y, slice, paint }] of cells.entries()) {
      const pose = (isLeaving ? getIconLeavePose : getIconBuildPose)(slice, now - at)
      position.set(x, y, 0)
      rotation.setFromAxisAngle(upwards, pose.angle)
      scale.setScalar(pose.scale)
      this.#icon.setMatrixAt(place, matrix.compose(position, rotation, scale))
      this.#icon.setColorAt(place, colours[paint])
    }
    finish(this.#icon, cells.length)
  }

  /** Turns the whole figure towards where it looks. */
  #drawBody(now: number, seconds: number): boolean {
    const color = this.#color
    const elapsed = color ? now - color.start : 0
    const { roll, yaw, shimmy, squash } = color ? this.#gesture : calm
    const isGlad = this.#state === "done" && now - this.#stateSince < 1
    const { frequency, damping } = isGlad ? POP_SPRING : { ...LOOK_SPRING, damping: 1 }
    let isTurning = isGlad
    for (const axis of ["x", "y", "z"] as const) {
      // The gaze moves only x and y; the target of z is what the user has turned.
      const gaze = axis === "z" ? 0 : this.#gaze[axis]
      const target = this.#orientation[axis] + gaze
      const spring = this.#turn[axis]
      stepSpring(spring, target, frequency, seconds, damping)
      // Distance and speed count together: a spring that swings through its target has no distance
      // left but is not at rest.
      if (Math.abs(target - spring.value) + Math.abs(spring.velocity) > 0.002) isTurning = true
    }
    const colorTurn = color ? getColorTurn(elapsed, getColorTransitionLength(color.variant)) : 0
    const wind = this.#morph ? getMorphAnticipation(now - this.#morph.start) : 0
    const { x, y, z } = this.#turn
    // Gesture, colour turn and wind-up are added to the spring values and never stored in them, so
    // the springs don't have to recover when these end.
    this.#figure.rotation.set(x.value, y.value + yaw + colorTurn + wind, z.value + roll)
    this.#figure.position.set(shimmy, 0, color ? -getColorPush(elapsed) : 0)
    // What the figure loses in width it gains in height: a squash of 0.1 makes it 0.9 wide and 1.1
    // high.
    this.#figure.scale.set(1 - squash, 1 + squash, 1)
    return isTurning
  }

  /** Gives whether they move. */
  #drawEyes(now: number): boolean {
    const { eye: shape, mouth, hasLight = false } = faces[this.#pose.expression]
    const [width, height, tilt] = shape
    this.#mouth.scale.set(...mouth, 1)
    const since = now - this.#stateSince
    // Once the last step of a blink has passed, the next start is drawn at random from the range
    // in BLINK_EVERY. A first frame long after zero therefore sets a time and doesn't blink.
    if (now >= this.#blinkAt + BLINK.at(-1)![0]) {
      this.#blinkAt = now + lerp(BLINK_EVERY[0], BLINK_EVERY[1], Math.random())
    }
    const { eyeLead } = colorRollSettings
    // Counts from the moment when the colour change was taken up, as #reopenAt lies `eyeLead` and
    // ROLL_SECONDS after it. With a lead of 0.2 and a change at 10, the eyes are shut at 10.2.
    const closing = now - (this.#reopenAt - ROLL_SECONDS - eyeLead)
    // The stronger closure wins, so a blink can't open eyes that are shut for a colour change.
    const closure = Math.max(
      now < this.#reopenAt ? clamp(closing / eyeLead) : getBlinkLids(now - this.#reopenAt),
      this.#state === "asleep" ? getSleepyEyeClosure(since) : getBlink(now - this.#blinkAt)
    )
    for (const [place, eye] of this.#eyes.entries()) {
      const spin = this.#state === "done" ? getEyeEmoteSpin(since, place === 0) : 0
      // A shut eye keeps 12 percent of its height and stays visible as a line.
      eye.scale.set(width, height * Math.max(1 - closure, 0.12), 1)
      eye.rotation.z = (place === 0 ? -tilt : tilt) + spin
      this.#lids[place]!.visible = this.#pose.expression === "glad"
      this.#lights[place]!.visible = hasLight
    }
    const { steps, step, hold, stagger } = EYE_EMOTE_SPIN
    return (
      now >= this.#blinkAt ||
      now < this.#reopenAt + EYE_REOPEN.length ||
      (this.#state === "asleep" && since < SLEEPY_TIMING.finalCloseEnd) ||
      (this.#state === "done" && since < steps * (step + hold) + stagger)
    )
  }
}

const calm: BodyGesture = { roll: 0, yaw: 0, shimmy: 0, squash: 0, strength: 0 }

/** A little larger than their place: else the background shines through between them. */
const CUBE = 1.02

function cubesOf(most: number): InstancedMesh {
  // Where cubes overlap, the side that faces the camera hides the dark edge of the other.
  const material = new MeshLambertMaterial({ polygonOffset: true, polygonOffsetFactor: 1 })
  const mesh = new InstancedMesh(new BoxGeometry(CUBE, CUBE, CUBE), material, most)
  // Shows nothing until `finish` sets how many instances have been filled.
  mesh.count = 0
  return mesh
}

function finish(mesh: InstancedMesh, count: number): void {
  mesh.count = count
  // three.js uploads the changed matrices only when this is set. The colours have a buffer of
  // their own, which doesn't exist before the first setColorAt, hence the check.
  mesh.instanceMatrix.needsUpdate = true
  if (mesh.instanceColor) mesh.instanceColor.needsUpdate = true
  // Its cubes leave the place that they had at first.
  mesh.frustumCulled = false
}

type Colours = Readonly<Record<Paint, Color>>
/**
 * Shared by all models, so a Color from here may be read or copied but not changed; #ink and #skin
 * copy its values for that reason.
 */
const knownColours = new Map<ColourWay, Colours>()

function coloursOf(way: ColourWay): Colours {
  const known = knownColours.get(way)
  if (known) return known
  const { outline, fill, depth, light }: AvatarTheme = kivetAvatarTheme(way)
  const [o, f, d, l] = [outline, fill, depth, light].map((colour) => new Color(colour))
  const colours = { o: o!, f: f!, d: d!, l: l! }
  knownColours.set(way, colours)
  return colours
}

// Filled anew for each cube: nothing is made while the figure moves.
const position = new Vector3()
/**
 * Shared by all models as well. That works because each matrix is composed and stored before the
 * next cube overwrites these.
 */
const rotation = new Quaternion()
const tipped = new Quaternion()
const scale = new Vector3()
const matrix = new Matrix4()
/**
 * This and the two axes below are constants: a method that writes to its own vector must not be
 * called on them.
 */
const whole = new Vector3(1, 1, 1)
const upwards = new Vector3(0, 1, 0)
const sidewards = new Vector3(1, 0, 0)
