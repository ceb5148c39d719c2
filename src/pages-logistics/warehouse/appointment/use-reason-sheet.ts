import { reactive, ref, shallowRef, watch } from 'vue'
import type { cancelAppointment, WarehouseAppointment } from '@/api/warehouse-appointments'
import { refreshOnRefusal, refreshOnFailure } from '@/core/action/use-action'
import type { PagedList } from '@/core/data/use-paged-list'
import type { Errand } from '@/core/request/errand'

/**
 * Whether the warehouse has yet to answer. Until then, the merchant can cancel the appointment, and the warehouse can
 * reject it.
 */
export function isUnanswered({ status }: WarehouseAppointment): boolean {
  return Number(status) === 1
}

/**
 * For the `reason-sheet` in which the user cancels or rejects an appointment. It closes if the other side has settled
 * the appointment meanwhile.
 */
export function useReasonSheet(
  appointments: PagedList<WarehouseAppointment>,
  cancelOrReject: typeof cancelAppointment,
) {
  const subject = shallowRef<WarehouseAppointment>()
  const shown = ref(false)
  const isRefused = ref(false)

  function open(appointment: WarehouseAppointment) {
    subject.value = appointment
    isRefused.value = false
    shown.value = true
  }

  watch(
    () => {
      const row = appointments.rows.find(({ appointmentId }) => appointmentId === subject.value?.appointmentId)
      // A missing row may only have moved to the next page. The sheet then stays open, unless the back end has refused
      // the user's request.
      return row ? isUnanswered(row) : !isRefused.value
    },
    (isOpen) => (shown.value &&= isOpen),
  )

  function send(reason: string, errand: Errand) {
    const answer = cancelOrReject(subject.value!.appointmentId, reason, errand)
    void refreshOnRefusal(answer, () => (isRefused.value = true))
    return refreshOnFailure(answer, appointments.refresh)
  }

  return reactive({ subject, shown, open, send })
}
