import { computed, reactive, ref, shallowReactive, shallowRef, watch } from 'vue'
import type { Id } from '@/core/format/id'

/** Something to choose on one level of several. */
export interface Choice<Self> {
  id: Id
  name: string
  /** The next level, or how to fetch it. Absent where the choice ends. */
  below?: readonly Self[] | (() => Promise<readonly Self[]>)
}

/** Choices from the first level down, each lying in the one before. */
type Path<C> = readonly C[]

interface Level<C> {
  readonly state: 'loading' | 'failed' | 'end'
  readonly choices: readonly C[]
}

interface Options<C> {
  fetchFirst: () => Promise<readonly C[]>
  /** Which of the choices below `path` is the form's value, or leads to it. */
  findHeld: (choices: readonly C[], path: Path<C>) => C | undefined
  /** What is still to be chosen, in the words of the button; '' when the path can be confirmed. */
  missing: (path: Path<C>, hasEnded: boolean) => string
}

export interface Levels<C> extends Level<C> {
  /** What the form holds. */
  readonly held: Path<C>
  /** What is chosen in the sheet: the same, until something is tapped. */
  readonly path: Path<C>
  readonly missing: string
  /** A choice was begun, and the form holds no complete one. */
  readonly isUnfinished: boolean
  /** Of the list in which the rest of the form's value would be. */
  readonly heldState: Level<C>['state']

  readonly isOpen: boolean
  /** The level on show, from 0, and how many there are to look at. */
  readonly level: number
  readonly count: number
  isLast(choice: C): boolean

  open(): void
  close(): void
  goTo(level: number): void
  choose(choice: C, level?: number): void
  /** Fetches what is missing or has failed. */
  load(): void
  /** The form holds another value: what was tapped before no longer counts. */
  reset(): void
}

const LOADING = { state: 'loading', choices: [] } as const
const FAILED = { state: 'failed', choices: [] } as const

/**
 * Choosing level by level. Each list stays with the choice that it lies below, and the form's value is looked up in the
 * lists that are there: no answer can come too late.
 */
export function useLevels<C extends Choice<C>>({ fetchFirst, findHeld, missing }: Options<C>): Levels<C> {
  const fetched = shallowReactive(new Map<Choice<C>['below'], Level<C>>())
  const tapped = shallowRef<Path<C>>()
  const shownLevel = ref<number>()
  const isOpen = ref(false)

  const held = computed(() => {
    const path: C[] = []
    for (;;) {
      const next = findHeld(levelBelow(path).choices, path)
      if (!next) return path
      path.push(next)
    }
  })
  const path = computed(() => tapped.value ?? held.value)

  const count = computed(() => path.value.length + (hasEnded(path.value) ? 0 : 1))
  const level = computed(() => Math.min(shownLevel.value ?? Infinity, count.value - 1))
  const shown = computed(() => levelBelow(path.value.slice(0, level.value)))

  function sourceBelow(path: Path<C>) {
    return path.length ? path.at(-1)!.below : fetchFirst
  }

  function levelBelow(path: Path<C>): Level<C> {
    const source = sourceBelow(path)
    return typeof source === 'function' ? (fetched.get(source) ?? LOADING) : { state: 'end', choices: source ?? [] }
  }

  /** What had to be fetched may turn out empty. */
  function isLast({ below }: C) {
    const level = fetched.get(below)
    return !below || (level?.state === 'end' && !level.choices.length)
  }

  function hasEnded(path: Path<C>) {
    return path.length > 0 && isLast(path.at(-1)!)
  }

  function missingIn(path: Path<C>) {
    return missing(path, hasEnded(path))
  }

  async function fetchBelow(path: Path<C>) {
    const source = sourceBelow(path)
    if (typeof source !== 'function' || (fetched.get(source) ?? FAILED) !== FAILED) return
    fetched.set(source, LOADING)
    fetched.set(
      source,
      await source().then(
        (choices) => ({ state: 'end', choices }) as const,
        () => FAILED,
      ),
    )
  }

  function load() {
    void fetchBelow(held.value)
    void fetchBelow(path.value)
  }
  watch(() => held.value.at(-1), load)

  function open() {
    isOpen.value = true
    shownLevel.value = undefined
    load()
  }

  function choose(choice: C, at = level.value) {
    tapped.value = [...path.value.slice(0, at), choice]
    shownLevel.value = undefined
    load()
  }

  return reactive({
    held,
    path,
    missing: computed(() => missingIn(path.value)),
    isUnfinished: computed(
      () =>
        path.value.length > 0 &&
        levelBelow(path.value).state !== 'loading' &&
        Boolean(missingIn(path.value) && missingIn(held.value)),
    ),
    heldState: computed(() => levelBelow(held.value).state),
    state: computed(() => shown.value.state),
    choices: computed(() => shown.value.choices),
    isOpen,
    level,
    count,
    isLast,
    open,
    close: () => (isOpen.value = false),
    goTo: (at: number) => (shownLevel.value = at),
    choose,
    load,
    reset: () => (tapped.value = undefined),
  }) as Levels<C>
}

export function textOf(path: readonly { name: string }[], separator = ' / '): string {
  return path.map(({ name }) => name).join(separator)
}

/** Where the lists come whole: the choice that is meant, or the one that it lies in. */
export function findWithin<C extends { below?: readonly C[] }>(
  choices: readonly C[],
  isMeant: (choice: C) => boolean,
): C | undefined {
  return choices.find((choice) => isMeant(choice) || findWithin(choice.below ?? [], isMeant))
}
