// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { createApp, h, nextTick, shallowReactive } from 'vue'
import { showFormError } from '@/state/messages'
import { pendingActions } from '@/state/pendingActions'
import { useFieldValue } from './useFieldValue'
import { useForm, useFormField } from './useForm'
import type { FormProps } from './useForm'

vi.mock('@/state/messages')

type FieldRef = ReturnType<typeof useFieldValue<string, string>>

/** Stub for saving a field's files on the device. */
const storeFiles = vi.fn(async () => {})

/** Mounts a form. Like date fields, its fields keep their value if the value in the record becomes empty. */
function mountForm(props: FormProps, names: string[]) {
  const inputs: Record<string, FieldRef> = {}
  const shown = shallowReactive(new Set(names))
  const save = vi.fn()
  let form!: ReturnType<typeof useForm>['form']
  const Field = {
    props: ['name', 'value'],
    setup(fieldProps: { name: string, value?: string }) {
      inputs[fieldProps.name] = useFieldValue(fieldProps, (boundValue?: string, current = '') => boundValue || current)
      useFormField({ name: () => undefined, value: () => undefined, storeFiles })
      return () => null
    },
  }
  createApp({
    setup() {
      const result = useForm(props, save)
      form = result.form
      return () => result.isSwitchingRecord.value ? null : [...shown].map(name => h(Field, { name }))
    },
  }).mount(document.createElement('div'))
  return { form, inputs, shown, save }
}

it('keeps the input when the record is updated, and resets the fields for another record', async () => {
  const props = shallowReactive<FormProps>({ record: { a: 'stored', c: 'no field' } })
  const { form, inputs } = mountForm(props, ['a', 'b'])
  expect(form.values()).toEqual({ a: 'stored', b: '' })
  inputs.a.value = 'typed'
  props.record = { ...props.record, id: 7, b: 'loaded late' }
  await nextTick()
  expect(form.values()).toEqual({ a: 'typed', b: 'loaded late' })
  props.record = { id: 8 }
  await vi.waitFor(() => expect(form.values()).toEqual({ a: '', b: '' }))
})

it('applies values that the page sets, also before the field is mounted', async () => {
  const { form, inputs, shown } = mountForm({}, ['a'])
  for (const value of ['set', 'set', '']) {
    inputs.a.value = 'typed'
    form.set({ a: value })
    expect(form.values()).toEqual({ a: value })
  }
  form.set({ b: 'early' })
  shown.add('b')
  await nextTick()
  expect(form.values()).toEqual({ a: '', b: 'early' })
})

it('doesn\'t submit invalid values, but saves them as a draft', async () => {
  const { form, inputs, save } = mountForm({ check: ({ a }) => a ? undefined : { name: 'a', msg: '请填写名称' } }, ['a'])
  form.submit()
  expect(save).not.toHaveBeenCalled()
  expect(showFormError).toHaveBeenCalledWith('请填写名称')
  await form.submit('draft', true)
  expect(save).toHaveBeenLastCalledWith({ a: '' }, 'draft')
  inputs.a.value = 'typed'
  form.submit('send')
  expect(save).toHaveBeenLastCalledWith({ a: 'typed' }, 'send')
})

it('blocks back navigation until the files of a draft are saved', async () => {
  const { form, save } = mountForm({}, ['a'])
  let finishStoring!: () => void
  storeFiles.mockReturnValueOnce(new Promise((resolve) => { finishStoring = resolve }))
  const submissions = [form.submit('draft', true), form.submit('draft', true)]
  await vi.waitFor(() => expect(pendingActions).toMatchObject([{ isSent: true }]))
  expect(save).not.toHaveBeenCalled()
  finishStoring()
  await Promise.all(submissions)
  expect(save).toHaveBeenCalledOnce()
})
