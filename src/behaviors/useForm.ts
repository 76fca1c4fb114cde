import { inject, nextTick, onUnmounted, provide, ref, watch } from 'vue'
import type { InjectionKey } from 'vue'
import { showFormError } from '@/state/messages'
import type { Values } from '@/utils/extFields'
import type { Problem } from '@/utils/validate'
import { sendOnce } from './sending'
import { lateKeys } from './typing'
import { provideScroller, useRow } from './useScroller'

export interface FormField {
  /** The key under which the form hands over the value; a field without a name hands over nothing. */
  name: () => string | undefined
  /** What has none is no field, only a place that the check may name. */
  value?: () => unknown
  /** Takes over what the page sets. */
  set?: (value: any) => void
  /** Why the form cannot be sent yet (an upload is running, say), or "". */
  busy?: () => string
  /** Makes what is not up yet safe on the device, for a draft. */
  keep?: () => Promise<void>
  /** By name what a draft needs to show the field again, where that is not what the form hands over. */
  draft?: () => Values | undefined
}

export interface FormProps {
  /** Gives every field the value under its name, unless the field has a `value` of its own. */
  record?: Values
  /** The first thing that is wrong with what was entered, for what the tapped button is to do. */
  check?: (values: Values, intent?: string) => Problem | undefined
}

interface Form {
  record: () => Values | undefined
  register: (field: FormField, show?: () => void) => () => void
}

const formKey: InjectionKey<Form> = Symbol('form')

/**
 * The form's side: fields anywhere below it take part in it under their names. `save` gets what the person sees
 * and the intent of the tapped button.
 */
export function useForm(props: FormProps, save: (values: Values, intent?: string) => unknown) {
  const fields = new Map<FormField, (() => void) | undefined>()
  /** What was set before its field was here. */
  const early = new Map<string, unknown>()
  const fieldOf = (name: string) => [...fields.keys()].find(field => field.name() === name)

  provideScroller()
  provide(formKey, {
    record: () => props.record,
    register(field, show) {
      fields.set(field, show)
      const name = field.name()
      if (name && early.has(name)) {
        field.set?.(early.get(name))
        early.delete(name)
      }
      return () => fields.delete(field)
    },
  })

  function valueOf(field: FormField): Values {
    const name = field.name()
    return name && field.value ? { [name]: field.value() } : {}
  }
  const collect = (read: (field: FormField) => Values): Values => Object.assign({}, ...[...fields.keys()].map(read))

  const values = () => collect(valueOf)

  /** The same for a draft, which has to show the fields again. */
  const drafted = () => collect(field => field.draft?.() ?? valueOf(field))

  /** Puts values into fields: a default, a result, what follows from another choice. */
  function set(changes: Values) {
    for (const [name, value] of Object.entries(changes)) {
      const field = fieldOf(name)
      if (field)
        field.set?.(value)
      else
        early.set(name, value)
    }
  }

  /** Says what is wrong and brings the field into sight, which the page may have to draw first. */
  async function complain({ name, msg }: Problem) {
    showFormError(msg)
    await nextTick()
    const field = fieldOf(name)
    if (field)
      fields.get(field)?.()
  }

  function isReady(entered: Values, intent?: string) {
    const reason = [...fields.keys()].map(field => field.busy?.()).find(Boolean)
    if (reason) {
      showFormError(reason)
      return false
    }
    const problem = props.check?.(entered, intent)
    if (problem)
      complain(problem)
    return !problem
  }

  /** A film takes a moment. Whoever left meanwhile would take the fields along and keep an empty draft: this holds them. */
  const keepFiles = sendOnce(() => Promise.all([...fields.keys()].map(field => field.keep?.().catch((reason: Error) => reason))), '暂存中...')

  /** Takes a draft as it is. Nor does it fail for a file that the device has no room for. */
  async function saveDraft(intent?: string) {
    const kept = await keepFiles()
    if (!kept)
      return
    const failure = kept.find(Boolean)
    await save(drafted(), intent)
    if (failure)
      showFormError(failure.message)
  }

  async function submit(intent?: string, isDraft = false) {
    const late = lateKeys()
    if (late)
      await late
    if (isDraft)
      return saveDraft(intent)
    const entered = values()
    if (isReady(entered, intent))
      save(entered, intent)
  }

  /** Fields leave with their record, so that nothing of it stays when another one comes in. One that has just been stored is still the same. */
  const isTurning = ref(false)
  watch(() => props.record?.id, async (id, before) => {
    isTurning.value = Boolean(before)
    await nextTick()
    isTurning.value = false
  })

  return { form: { values, drafted, set, complain, submit }, isTurning }
}

/** A field's side. Without a name it may stand outside of any form; to be drawn and not sent is the worst that one with a name can do. */
export function useFormField(field: FormField, show = useRow()) {
  const form = inject(formKey, undefined)
  if (!form && field.name() && import.meta.env.MODE !== 'production')
    throw new Error(`The field "${field.name()}" finds no form: it has to be written inside the form's own tag.`)
  const leave = form?.register(field, show)
  onUnmounted(() => leave?.())
}

/** The record of the form around a component. */
export function useFormRecord() {
  const form = inject(formKey, undefined)
  return () => form?.record()
}

/** What a field is given: its own `value`, or else what the form's record has under its name. */
export function useGiven<V>(props: { readonly name?: string, readonly value?: V }) {
  const record = useFormRecord()
  return () => props.value === undefined && props.name ? record()?.[props.name] as V | undefined : props.value
}
