import { computed, getCurrentScope, reactive, shallowRef, watch } from 'vue'
import { openFile } from '@/app/files'
import { UploadRefused } from '@/app/upload'
import type { ChosenFile } from '@/host/media'
import { dialog } from '@/state/dialog'
import { showFormError } from '@/state/messages'
import type { FileRecord } from '@/types/common'
import { isAccepted } from '@/utils/fileKinds'
import { parseJson } from '@/utils/json'
import type { FileFace, FileFieldProps } from './fileFaces'
import { chosenRow, isTooMany, isUnfinished, mostFiles, storedRow } from './fileRow'
import type { FileRow } from './fileRow'
import { useSending } from './useSending'
import { useBoundValue, useFormField } from '@/behaviors/useForm'
import { Explained } from '@/utils/explained'

/**
 * State of an upload field. Shows the files of its value, uploads new ones, and calls `changed` with the list after
 * each change.
 */
export function useFileList(props: FileFieldProps, face: FileFace, changed: (files: FileRecord[]) => void) {
  const rows = shallowRef<FileRow[]>([])
  const finished = computed(() => rows.value.filter(({ record }) => !isUnfinished(record)))
  const files = computed(() => (face.whenSent ? finished : rows).value.map(({ record }) => record))
  const tell = () => changed(files.value)

  function take(given: FileRecord[]) {
    if (JSON.stringify(given) === JSON.stringify(files.value))
      return
    const held = [...rows.value]
    const taken = given.map((record) => {
      const at = held.findIndex(row => [row.record.url, row.chosen?.url].includes(record.url))
      const [row] = at < 0 ? [] : held.splice(at, 1)
      // The parent may pass back a file as it was before its upload finished. Keep the current row.
      return row && (isUnfinished(row.record) || isUnfinished(record)) ? row : storedRow(record, face, row?.key)
    })
    rows.value = face.whenSent ? [...taken, ...held.filter(({ record }) => isUnfinished(record))] : taken
  }

  const given = useBoundValue(props)

  // Compare the content, because parents often pass a new empty list each time they render.
  watch(() => JSON.stringify(given() ?? ''), () => {
    const list = parseJson<unknown>(given(), undefined)
    if (Array.isArray(list))
      take(list)
    else if (props.disabled && !given())
      rows.value = []
  }, { immediate: true })

  function update({ key }: FileRow, changes: Partial<FileRow>) {
    rows.value = rows.value.map(row => row.key === key ? { ...row, ...changes } : row)
  }

  function takeOut({ key }: FileRow) {
    rows.value = rows.value.filter(row => row.key !== key)
  }

  function failed(row: FileRow, reason: Error) {
    const failure = reason instanceof UploadRefused && face.refusal ? face.refusal : reason.message
    showFormError(failure)
    if (face.dropsFailed)
      takeOut(row)
    else
      update(row, { record: { ...row.record, status: 'error' }, failure })
  }

  const field = getCurrentScope()!
  /**
   * Whether a file still has to be uploaded. During its upload, it may have been stored for a draft, or the form may
   * have closed.
   */
  const isWaiting = ({ key }: FileRow) => field.active && rows.value.some(row => row.key === key && isUnfinished(row.record))
  const { findWay, keep, letGo } = useSending(props, face, isWaiting)

  function finish(row: FileRow, sent: Partial<FileRecord>) {
    const record: FileRecord = { ...row.record, ...sent, status: 'done' }
    update(row, { record: face.whenSent?.(record) ?? record, failure: undefined })
    tell()
  }

  /** Uploads files that were chosen together, all at the same time. */
  async function send(sending: FileRow[]) {
    const way = await findWay(sending[0].chosen?.shot)
    await Promise.all(sending.map(async (row) => {
      try {
        finish(row, await way(row))
      }
      catch (reason) {
        if (!isWaiting(row))
          return
        failed(row, reason as Error)
        tell()
      }
    }))
  }

  /** Stores files on the device that aren't uploaded yet, so that a draft can be saved immediately. */
  async function keepUnsent() {
    const unsent = rows.value.filter(({ chosen, record }) => chosen && isUnfinished(record))
    const kept = await Promise.all(unsent.map(row => keep(row).then(copy => finish(row, copy), () => row)))
    if (kept.some(Boolean))
      throw new Explained('有文件未能存到本机，请勿离开此页')
  }

  /**
   * Returns the chosen files. Returns an empty array if the user has canceled, or after showing an error, for example
   * if a file type isn't allowed.
   */
  async function pick(choosing: Promise<ChosenFile[]>, isChecked = true) {
    try {
      const chosen = await choosing
      const refused = isChecked && chosen.find(({ url }) => !isAccepted(url, props.accept))
      if (!refused)
        return chosen
      showFormError(`上传文件不支持${/\.\w+$/.exec(refused.url)?.[0] ?? '此'}格式`)
    }
    catch (reason) {
      showFormError(reason instanceof Explained ? reason.message : '无法使用相机或相册，请在系统设置中开启权限')
    }
    return []
  }

  /** Adds chosen files and uploads them. Resolves when each upload has finished or failed. */
  async function add(chosen: ChosenFile[]) {
    if (!chosen.length)
      return
    letGo(chosen)
    if (isTooMany(rows.value, chosen, face))
      return showFormError(`图片或视频上传的总数量限制为${mostFiles}`)
    const shot = reactive({ time: Date.now() })
    const added = chosen.map(file => chosenRow(file, face, shot))
    for (const row of added) {
      rows.value = [...rows.value, row]
      if (!face.whenSent)
        tell()
    }
    await send(added)
  }

  async function retry(failedRows: FileRow[]) {
    const again = failedRows.map(row => ({ ...row, record: { ...row.record, status: 'uploading' as const } }))
    again.forEach(row => update(row, row))
    await Promise.all(again.map(row => send([row])))
  }

  function drop(row: FileRow) {
    takeOut(row)
    tell()
  }

  function remove(row: FileRow) {
    dialog.confirm({ title: face.removalTitle ?? '友情提示', content: '真的要删除吗?', confirmText: '删除' })
      .then(() => drop(row), ({ message }) => console.log(message))
  }

  const open = ({ record }: FileRow) => openFile(record, files.value, face)

  /** Returns why the form can't be submitted yet, or "". Failed files only block it if the user can remove them. */
  function busy() {
    const unfinished = rows.value.filter(({ record }) => isUnfinished(record))
    const noun = unfinished.every(({ record }) => record.fileType === 'image') ? '图片' : '文件'
    if (unfinished.some(({ record }) => record.status === 'uploading'))
      return `${noun}上传中，请稍后提交`
    return unfinished.length && !props.disabled && props.canUpload !== false ? `上传${noun}错误，请删除后重新上传` : ''
  }

  useFormField({
    name: () => props.name,
    value: () => finished.value.map(({ record }) => record),
    // Files that aren't uploaded yet stay in the list.
    set: (wanted) => { rows.value = [...parseJson<FileRecord[]>(wanted, []).map(file => storedRow(file, face)), ...rows.value.filter(({ record }) => isUnfinished(record))] },
    busy,
    keep: keepUnsent,
  })

  return { rows, files, pick, add, retry, remove, drop, open }
}
