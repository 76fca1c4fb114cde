import { linkChildren, linkParent } from '@/api/produce'
import { confirmAndSend } from '@/behaviors/sending'
import type { InitialState, Row, SelectorOptions } from '@/components/selector/selectorTypes'
import { useSelector } from '@/components/selector/useSelector'
import { getRefreshMarker } from '@/state/pageStack'

interface Options extends Pick<SelectorOptions<Row>, 'source' | 'params' | 'filter'> {
  /** Values of `pageType` for openers that only need the selected order. */
  pageTypesWithoutLink: string[]
  /** Returns the code of the order that a row belongs to. Default: the `code` of the row. */
  codeOf?: (row: Row) => string | undefined
}

const formatCode = ({ code = '' }: Row) => `[${code}]`

/** Asks for confirmation and links the orders. If that fails, the dialog stays open, so that the user can try again. */
async function confirmAndLink(linkText: string, send: () => Promise<unknown>, result: Row) {
  const markOpener = getRefreshMarker()
  const isLinked = await confirmAndSend({ title: '提示', content: `确定要关联加工单${linkText}`, confirmText: '确定', retry: true }, send)
  if (!isLinked)
    return
  markOpener(true)
  return result
}

/**
 * Selector for production orders or their steps. In single selection, the selected order becomes the parent of the
 * opener's order, except for `pageTypesWithoutLink`. In multi-select, the selected orders always become its children.
 */
export function useBillSelector({ pageTypesWithoutLink, codeOf = row => row.code, ...options }: Options) {
  return useSelector<Row>({
    ...options,
    convertInitialState: (initialState: InitialState) => ({ ...initialState, isInDel: true }),
    textOf: formatCode,
    getSingleResult: (row, { pageType, modelId }) => pageTypesWithoutLink.includes(pageType)
      ? { value: row.id, valueStr: codeOf(row) ?? '', item: row }
      : confirmAndLink(
          `${formatCode(row)}为父级加工单吗？`,
          () => linkParent({ id: modelId, parent_id: row.id }),
          { value: row.id, item: row },
        ),
    getMultiResult({ value, valueStr }, { modelId }) {
      if (value.length) {
        return confirmAndLink(
          `${valueStr.join(',')}为子级加工单吗？`,
          () => linkChildren({ id: modelId, children_ids: value.map(Number) }),
          { value },
        )
      }
    },
    onCancel: () => getRefreshMarker()(false),
  })
}
