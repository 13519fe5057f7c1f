import type { GestureResponderEvent } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { RouteRequest } from '#/component/navigation-services';
import { Button } from '#/ui/toolkit/buttons/button/button';
import type { ButtonProps } from '#/ui/toolkit/buttons/button/button-props';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';

export interface RequestVisitPress extends PressRecord {
  /** Where an unfinished request was resumed. Without it, starting a new request is up to the caller. */
  nextRoute?: RouteRequest;
}

export interface RequestVisitButtonProps extends ButtonProps {
  /** Chooses the caption only; whether a press resumes a request depends on the store. */
  pendingVisit?: boolean;
  onPress?(press: RequestVisitPress): unknown;
}

export const RequestVisitButton = componentFactory(
  'RequestVisitButton',
  ({ Parent }) =>
    class RequestVisitButton extends Parent {
      declare readonly props: RequestVisitButtonProps;

      override resolveProps(props: this['props']): this['props'] {
        return {
          ...super.resolveProps(props),
          caption: { term: props.pendingVisit ? 'resume_visit' : 'request_visit' },
          testID: props.pendingVisit ? 'resumeVisit' : 'requestVisit',
        };
      }

      override async onPressHandler(event?: GestureResponderEvent): Promise<unknown> {
        return super.onPressHandler(event, await this.getApp().requestVisit());
      }
    },
  Button,
);
