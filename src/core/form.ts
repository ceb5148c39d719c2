import { onScopeDispose, reactive, ref } from 'vue'
import { useFormCheck } from '@/core/form-check'
import { useControls } from '@/core/form-controls'
import { openFormDraft } from '@/core/form-draft'
import { createRequestIdHolder, isLost, isUnauthorized, KEY_LIFE_MS } from '@/core/request'
import { whileOnTop } from '@/core/stay'
import { withSubmit } from '@/core/submit'
import { confirm, type DialogOptions, modal, toast, toastOk } from '@/core/ui'
import type { ValidationRules } from '@/core/validators'
import { onPageBack, onPageHide, onPageReturn } from '@/platform/pages'

interface FormOptions<Form, Answer> {
  /** What stands in the fields at first. */
  start: Form
  rules: ValidationRules<Form>
  /** Opens the step or group in which the field at fault stands. */
  openField?: (field: keyof Form & string) => void
  /** Asked before it is sent. */
  ask?: DialogOptions | ((form: Form) => DialogOptions)
  /** Rejects after the user has been told why. */
  send: (form: Form, requestId: string) => Promise<Answer>
  /** For a back end that wants a `requestId` in the body: how it begins. It is the same until a success. */
  requestPrefix?: string
  /** Told when it has been sent. Without it `leave` tells. */
  success?: string | ((form: Form, answer: Answer) => string)
  /** Where the user goes then, once he could read it. Without it he stays. */
  leave?: (form: Form, answer: Answer) => unknown
  /** Asks in words of its own before changes are lost, and answers whether the user goes. */
  askToLeave?: () => Promise<boolean>
  /** Whose data these are, where the page's address doesn't tell: what was typed is offered there only. */
  owner?: string
  /** Fields with numbers of identity or bank cards, passwords or codes: the phone never keeps them. */
  secrets?: readonly (keyof Form)[]
}

const READING_MS = 700

/**
 * All that forms have in common. They are checked, and sent once; what was typed stays after a failure, and is back
 * after a new sign-in or a reload; nobody leaves with unsaved changes by mistake.
 */
export function useForm<Form extends object, Answer>(options: FormOptions<Form, Answer>) {
  type Field = keyof Form & string
  const { rules, openField, ask, send, requestPrefix = 'form', success, leave, owner = '', secrets = [] } = options
  const { askToLeave = askToGiveUp } = options

  const form = reactive(copyOf(options.start)) as Form
  const { errors, check } = useFormCheck(form, rules, openField)
  const areControlsReady = useControls()

  /** As the back end has it. */
  let saved = copyOf(options.start)
  const isChanged = (field: Field) => !isAlike(form[field], saved[field])
  const changedFields = () => (Object.keys(form) as Field[]).filter(isChanged)

  // ---- what was typed

  const draft = openFormDraft([owner, ...Object.keys(form)])
  const kept = draft.read()
  Object.assign(form, kept?.typed)

  /** Sent without an answer; the key of what was sent before a reload is gone, so that nothing equals it. */
  let lost: { content?: Form; at: number } | undefined = kept?.isLost ? { at: 0 } : undefined

  function keepDraft() {
    const typed = changedFields().filter((field) => !secrets.includes(field))
    draft.keep(Object.fromEntries(typed.map((field) => [field, form[field]])), Boolean(lost))
  }
  onPageHide(keepDraft)
  onScopeDispose(keepDraft)

  function markSaved(content: Form) {
    saved = content
    lost = undefined
    keepDraft()
  }

  /** For what the back end says later. Fields that the user has changed keep his words. */
  function fill(values: Partial<Form>) {
    const untouched = (Object.keys(values) as Field[]).filter((field) => !isChanged(field))
    Object.assign(saved, copyOf(values))
    for (const field of untouched) Object.assign(form, { [field]: values[field] })
  }

  // ---- the sending

  const sending = ref(false)
  const requestId = createRequestIdHolder(requestPrefix)
  let isUnderWay = false
  let goOn: (() => unknown) | undefined

  const submit = withSubmit(sending, async () => {
    if (!check() || !areControlsReady() || !(await mayGoOut())) return
    if (ask && !(await modal(typeof ask === 'function' ? ask(form) : ask)).confirm) return
    const isHere = whileOnTop()
    const content = copyOf(form)
    const lostBefore = lost
    let answer: Answer
    isUnderWay = true
    lost = { content, at: Date.now() }
    keepDraft() // the phone may close the app before the answer comes
    try {
      answer = await send(form, requestId.get())
    } catch (error) {
      console.warn('[form] 提交失败：', error)
      // The end of a session tells nothing of what was sent before.
      if (isUnauthorized(error)) lost = lostBefore
      else if (!isLost(error)) lost = undefined
      return keepDraft()
    } finally {
      isUnderWay = false
    }
    requestId.reset()
    markSaved(content)
    goOn = leave && (() => leave(form, answer))
    if (success) {
      toastOk(typeof success === 'string' ? success : success(form, answer))
      // Locked meanwhile: a tap that was too late for the first answer must not send it once more.
      await new Promise((resolve) => setTimeout(resolve, READING_MS))
    }
    if (isHere()) await moveOn()
  })

  /** The same content goes out as the same write, and is done once. Anything else would be done besides. */
  async function mayGoOut() {
    if (!lost || (isAlike(lost.content, form) && Date.now() - lost.at < KEY_LIFE_MS)) return true
    return confirm('上次提交没有收到结果，可能已经成功，请先核对。仍要再次提交？')
  }

  /** Once: a form that was sent and then covered is left when the user comes back to it. */
  async function moveOn() {
    const move = goOn
    goOn = undefined
    await move?.()
  }
  onPageReturn(moveOn)

  /** Asks before changes are lost. The page's own way back does it by itself; a sheet asks when it closes. */
  async function mayLeave() {
    if (isUnderWay) toast('正在提交，请稍候')
    if (isUnderWay || !changedFields().length) return !isUnderWay
    const leaves = await askToLeave()
    if (leaves) markSaved(copyOf(form))
    return leaves
  }
  onPageBack(mayLeave)

  return { form, errors, sending, submit, check, fill, mayLeave }
}

function askToGiveUp(): Promise<boolean> {
  return confirm('当前修改还没有保存，返回将丢失。', '放弃修改？', {
    confirmText: '放弃',
    cancelText: '继续编辑',
    danger: true,
  })
}

function copyOf<T extends object>(values: T): T {
  return JSON.parse(JSON.stringify(values)) as T
}

function isAlike(a: unknown, b: unknown): boolean {
  return JSON.stringify(a) === JSON.stringify(b)
}
